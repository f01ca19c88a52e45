namespace Movra.Game;

/// <summary>Pushes a replayed unit back.</summary>
public class HitBackController : XBattleSmartBehaviour;
