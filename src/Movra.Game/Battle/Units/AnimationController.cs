namespace Movra.Game;

/// <summary>A unit's animation states.</summary>
public class AnimationController : XBattleSmartBehaviour;
