namespace Movra.Game;

/// <summary>The WebSocket client.</summary>
public class ZubSocketController : XActorBehaviour;
