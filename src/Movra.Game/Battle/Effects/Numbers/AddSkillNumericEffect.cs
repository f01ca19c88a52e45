namespace Movra.Game;

/// <summary>
/// Gives one of the affected unit's skills a bonus that is created from the same table row as this effect.
/// </summary>
public sealed class AddSkillNumericEffect(JsonTree prop) : XObjectEffect(prop)
{
    private string m_bonusUid = "";

    private SkillObject? Skill => Combat.GetSkillObject(m_prop.GetString("skill_id"));

    protected override void OnStart() =>
        m_bonusUid =
            Skill?.AddSkillNumberEffect(m_attacker, m_belongSkillID, m_skillProp.GetInt("level"), effectID) ?? "";

    protected override void OnStop()
    {
        if (m_master.IsAlive() && !m_prop.GetBool("forever"))
            Skill?.RemoveEffect(m_bonusUid);
        base.OnStop();
    }
}
