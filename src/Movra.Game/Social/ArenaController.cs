namespace Movra.Game;

/// <summary>The arena.</summary>
public class ArenaController : XActorBehaviour;
