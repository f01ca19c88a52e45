namespace Movra.Game;

/// <summary>The chat channels.</summary>
public class ChatController : XActorBehaviour;
