namespace Movra.Game;

/// <summary>Lets a replayed unit jump at its target.</summary>
public class JumpAndAttackController : XBattleSmartBehaviour;
