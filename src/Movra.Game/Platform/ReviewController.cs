namespace Movra.Game;

/// <summary>Asks for a review of the game.</summary>
public class ReviewController : XActorBehaviour;
