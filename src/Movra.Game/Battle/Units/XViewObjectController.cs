namespace Movra.Game;

/// <summary>Holds the components of a replayed unit at hand.</summary>
public class XViewObjectController : XBattleSmartBehaviour;
