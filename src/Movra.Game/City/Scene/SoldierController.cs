namespace Movra.Game;

/// <summary>Tells which building trains a soldier.</summary>
public class SoldierController : XActorBehaviour;
