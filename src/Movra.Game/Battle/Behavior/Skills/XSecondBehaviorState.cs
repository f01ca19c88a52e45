namespace Movra.Game;

/// <summary>A state of a unit's <see cref="SkillBehaviorController"/>.</summary>
public abstract class XSecondBehaviorState(string name, SkillBehaviorController ctrl) : XUnitState(name, ctrl.Object)
{
    /// <summary>The width in degrees of the cone in front of a unit in which its attacks hit.</summary>
    internal const float AttackCone = 120;

    protected readonly SkillBehaviorController m_skillBehaviorCtrl = ctrl;
}
