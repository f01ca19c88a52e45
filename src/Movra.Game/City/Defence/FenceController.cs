namespace Movra.Game;

/// <summary>A piece of the city's fence.</summary>
public class FenceController : XSmartBehaviour;
