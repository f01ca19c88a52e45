namespace Movra.Game;

/// <summary>Moves a unit on a line.</summary>
public class LineController : XBattleSmartBehaviour;
