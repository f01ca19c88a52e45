namespace Movra.Game;

/// <summary>Revives the fallen.</summary>
public class ZubChurchController : XActorBehaviour;
