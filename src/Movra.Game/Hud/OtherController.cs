namespace Movra.Game;

/// <summary>Requests that belong to no other feature.</summary>
public class OtherController : XActorBehaviour;
