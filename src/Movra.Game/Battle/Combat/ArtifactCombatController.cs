namespace Movra.Game;

/// <summary>The combat rules of an artifact.</summary>
public class ArtifactCombatController : XBattleSmartBehaviour;
