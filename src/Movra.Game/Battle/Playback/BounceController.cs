namespace Movra.Game;

/// <summary>Bounces a replayed unit.</summary>
public class BounceController : XBattleSmartBehaviour;
