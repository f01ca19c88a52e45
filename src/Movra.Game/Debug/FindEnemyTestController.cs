namespace Movra.Game;

/// <summary>Tries out the search for enemies.</summary>
public class FindEnemyTestController : TestControllerBase;
