namespace Movra.Game;

/// <summary>The progress of the island conquest.</summary>
public class CTOController : XActorBehaviour;
