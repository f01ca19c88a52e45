namespace Movra.Game;

/// <summary>The war between servers.</summary>
public class CrossWarController : XActorBehaviour;
