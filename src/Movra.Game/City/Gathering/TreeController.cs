namespace Movra.Game;

/// <summary>A tree that is cut piece by piece.</summary>
public class TreeController : XSmartBehaviour;
