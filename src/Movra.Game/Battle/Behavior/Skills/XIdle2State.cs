namespace Movra.Game;

/// <summary>Uses no skill until it is told to.</summary>
public sealed class XIdle2State(string name, SkillBehaviorController ctrl) : XSecondBehaviorState(name, ctrl);
