namespace Movra.Game;

/// <summary>Freezes a replayed unit.</summary>
public class FrozenController : XBattleSmartBehaviour;
