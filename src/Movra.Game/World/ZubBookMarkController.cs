namespace Movra.Game;

/// <summary>Places on the world map that the player marked.</summary>
public class ZubBookMarkController : XActorBehaviour;
