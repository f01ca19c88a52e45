namespace Movra.Game;

/// <summary>A stone that is broken piece by piece.</summary>
public class StoneController : XSmartBehaviour;
