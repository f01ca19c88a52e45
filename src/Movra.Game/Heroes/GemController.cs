namespace Movra.Game;

/// <summary>The gems of the lord's equipment.</summary>
public class GemController : XActorBehaviour;
