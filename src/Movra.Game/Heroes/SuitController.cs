namespace Movra.Game;

/// <summary>The lord's suits.</summary>
public class SuitController : XActorBehaviour;
