namespace Movra.Game;

/// <summary>Tries out visual effects.</summary>
public class FxTestController : TestControllerBase;
