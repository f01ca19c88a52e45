namespace Movra.Game;

/// <summary>Counts the wood, maize and stone that the hero carries.</summary>
public class ResController : XSmartBehaviour;
