namespace Movra.Game;

/// <summary>The player's heroes.</summary>
public class HeroController : XActorBehaviour;
