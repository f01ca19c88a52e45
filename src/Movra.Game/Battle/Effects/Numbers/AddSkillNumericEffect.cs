namespace Movra.Game;

/// <summary>Adds a bonus to one of the affected unit's skills. The effect's own row describes the bonus.</summary>
public sealed class AddSkillNumericEffect(JsonTree prop) : XObjectEffect(prop)
{
    private string m_effectUID = "";

    private SkillObject? Skill => Combat.GetSkillObject(m_prop.GetString("skill_id"));

    protected override void OnStart() =>
        m_effectUID =
            Skill?.AddSkillNumberEffect(m_attacker, m_belongSkillID, m_skillProp.GetInt("level"), effectID) ?? "";

    protected override void OnStop()
    {
        if (m_master.IsAlive() && !m_prop.GetBool("forever"))
            Skill?.RemoveEffect(m_effectUID);
        base.OnStop();
    }
}
