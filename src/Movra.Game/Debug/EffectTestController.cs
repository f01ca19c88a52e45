namespace Movra.Game;

/// <summary>Tries out skill effects.</summary>
public class EffectTestController : TestControllerBase;
