namespace Movra.Game;

/// <summary>The VIP levels.</summary>
public class VIPController : XActorBehaviour;
