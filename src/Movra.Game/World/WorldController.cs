namespace Movra.Game;

/// <summary>The gateway of all requests of the world map.</summary>
public class WorldController : XActorBehaviour;
