namespace Movra.Game;

/// <summary>The player's lord.</summary>
public class MainActorController : XActorBehaviour;
