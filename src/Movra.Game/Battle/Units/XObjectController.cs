namespace Movra.Game;

/// <summary>Holds the components of a battle unit at hand.</summary>
public class XObjectController : XBattleSmartBehaviour;
