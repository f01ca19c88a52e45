namespace Movra.Game;

/// <summary>Marks an object as a holder of battle effects.</summary>
public sealed class FxMgr : XBattleSmartBehaviour;
