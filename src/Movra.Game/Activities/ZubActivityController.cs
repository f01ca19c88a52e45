namespace Movra.Game;

/// <summary>The requests of the activities.</summary>
public class ZubActivityController : XActorBehaviour;
