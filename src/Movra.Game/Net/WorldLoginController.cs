namespace Movra.Game;

/// <summary>Identifies the lord on the socket and keeps its heartbeat.</summary>
public class WorldLoginController : XActorBehaviour;
