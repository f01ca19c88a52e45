namespace Movra.Game;

/// <summary>Tries out the battle grid.</summary>
public class GridTestController : TestControllerBase;
