namespace Movra.Game;

/// <summary>The activities of a kingdom.</summary>
public class ZubKingdomActivityController : XActorBehaviour;
