namespace Movra.Game;

/// <summary>Hides a unit for a time.</summary>
public class HiddenController : XBattleSmartBehaviour;
