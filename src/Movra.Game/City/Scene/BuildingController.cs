namespace Movra.Game;

/// <summary>Knows the city's fences and the task arrows of its buildings.</summary>
public class BuildingController : XActorBehaviour;
