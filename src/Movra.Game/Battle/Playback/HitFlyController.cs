namespace Movra.Game;

/// <summary>Throws a replayed unit.</summary>
public class HitFlyController : XBattleSmartBehaviour;
