namespace Movra.Game;

/// <summary>The world boss.</summary>
public class WorldBossController : XActorBehaviour;
