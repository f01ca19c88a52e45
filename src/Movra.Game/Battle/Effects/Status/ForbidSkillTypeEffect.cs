namespace Movra.Game;

/// <summary>
/// Prevents the affected unit from using plain attacks, automatic skills or rage skills. Interrupts the skill that the
/// unit is using.
/// </summary>
public sealed class ForbidSkillTypeEffect(JsonTree prop) : ForbiddingEffect(prop, "skill_type")
{
    protected override void OnStart()
    {
        base.OnStart();
        m_master.Need<SkillBehaviorController>().ResumeLastState();
    }

    protected override void Forbid(int value, bool on)
    {
        if (on)
            Combat.ForbidSkillByType((SKILL_TYPE)value);
        else
            Combat.UnForbidSkillByType((SKILL_TYPE)value);
    }
}
