namespace Movra.Game;

/// <summary>The player's skills.</summary>
public class SkillController : XActorBehaviour;
