namespace Movra.Game;

/// <summary>Swaps the material of a replayed unit.</summary>
public class MaterialController : XBattleSmartBehaviour;
