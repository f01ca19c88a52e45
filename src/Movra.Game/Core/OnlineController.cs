namespace Movra.Game;

/// <summary>A component of the main actor that has no function.</summary>
public sealed class OnlineController : XActorBehaviour;
