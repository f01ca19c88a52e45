namespace Movra.Game;

/// <summary>Tries out skills.</summary>
public class SkillTestController : TestControllerBase;
