namespace Movra.Game;

/// <summary>The tree of red points.</summary>
public class GuideController : XActorBehaviour;
