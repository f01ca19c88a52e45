namespace Movra.Game;

/// <summary>The city's buildings and building queues.</summary>
public class ZubCityController : XActorBehaviour;
