namespace Movra.Game;

/// <summary>A state of a unit's <see cref="SkillBehaviorController"/>.</summary>
public abstract class XSecondBehaviorState(string name, SkillBehaviorController ctrl) : XUnitState(name, ctrl.Object)
{
    /// <summary>Degrees before a unit's face in which its blows land.</summary>
    internal const float Cone = 120;

    protected readonly SkillBehaviorController m_skillBehaviorCtrl = ctrl;
}
