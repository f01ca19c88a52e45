namespace Movra.Game;

/// <summary>Compensations from the server.</summary>
public class CompensationController : XActorBehaviour;
