namespace Movra.Game;

/// <summary>Moves a unit over the field.</summary>
public class MoveController : XBattleSmartBehaviour;
