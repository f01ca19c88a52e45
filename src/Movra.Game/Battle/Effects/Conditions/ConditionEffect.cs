namespace Movra.Game;

/// <summary>
/// Lays effects on its bearer if its conditions hold. With "is_remove_flag" it stays, and they end with it.
/// </summary>
public sealed class ConditionEffect(JsonTree prop) : XObjectEffect(prop)
{
    private bool m_hadAddEffect;

    private bool Stays => m_prop.GetBool("is_remove_flag");

    public override void SmartUpdate()
    {
        base.SmartUpdate();
        if (!m_master.IsAlive() || !m_attacker.IsAlive())
            Stop();
        if (m_hadAddEffect || state == STATE.STOPPED)
            return;
        m_hadAddEffect = true;
        // Every test draws its number, whatever came of the others.
        var holds = HasSkill() & PassesLevelTest() & IsLucky();
        if (IsAtDistance())
        {
            if (m_prop.GetStringList("condition_hero_id") is [var hero, var present, var absent, ..])
                AddObjectEffectTo(m_master, Side.GetHero(hero) != null ? present : absent);
            else if (holds)
                AddEffectsTo(m_master);
        }
        if (!Stays)
            Stop();
    }

    protected override void OnStop()
    {
        if (Stays && m_master.IsAlive())
            m_prop.GetStringList("attach_effect_id").ForEach(m_master.GetEffectController().RemoveEffects);
        base.OnStop();
    }

    private SkillObject? SendersSkill(string id) => m_attacker!.GetCombatController().GetSkillObject(id);

    private bool HasSkill() =>
        m_prop.GetString("condition_skill_id") is not { Length: > 0 } id || SendersSkill(id) != null;

    private bool PassesLevelTest() => m_prop.GetString("condition_normal_check_skill_id") is not { Length: > 0 } id
        || (SendersSkill(id) is { } skill
            && GlobalManager.combatRandom.value <= skill.skillProp.GetFloat("level")
                / m_master.GetPropController().GetFloat("level"));

    private bool IsLucky() =>
        m_prop.GetFloat("condition_rate") is not 0 and var rate && GlobalManager.combatRandom.value <= rate;

    // Only an attack's effects know a centre; for others there is nothing to measure.
    private bool IsAtDistance() =>
        m_prop.GetIntList("condition_grid_distance") is not [var min, var max]
            || m_prop["area_center"] is not Vector3 center
        || (GridManager.instance.GetGridDistance(m_master.GetPosition(), center) is var distance && distance >= min
            && distance <= max);
}
