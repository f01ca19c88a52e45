namespace Movra.Game;

/// <summary>Uses no skills until another state is requested.</summary>
public sealed class XIdle2State(string name, SkillBehaviorController ctrl) : XSecondBehaviorState(name, ctrl);
