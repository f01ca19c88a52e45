namespace Movra.Game;

/// <summary>Moves a unit on a circle.</summary>
public class CircleController : XBattleSmartBehaviour;
