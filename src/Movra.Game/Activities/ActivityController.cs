namespace Movra.Game;

/// <summary>The list of activities.</summary>
public class ActivityController : XActorBehaviour;
