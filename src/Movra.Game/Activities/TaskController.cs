namespace Movra.Game;

/// <summary>Tasks and achievements.</summary>
public class TaskController : XActorBehaviour;
