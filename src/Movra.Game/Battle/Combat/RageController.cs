namespace Movra.Game;

/// <summary>A hero's rage.</summary>
public class RageController : XBattleSmartBehaviour;
