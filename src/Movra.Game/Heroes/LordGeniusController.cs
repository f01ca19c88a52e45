namespace Movra.Game;

/// <summary>The lord's talents.</summary>
public class LordGeniusController : XActorBehaviour;
