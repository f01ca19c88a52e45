namespace Movra.Game;

/// <summary>The player's hallows.</summary>
public class HallowController : XActorBehaviour;
