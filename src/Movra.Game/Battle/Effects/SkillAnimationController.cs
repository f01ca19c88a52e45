namespace Movra.Game;

/// <summary>Plays the animation of a unit's skill.</summary>
public class SkillAnimationController : XBattleSmartBehaviour;
