namespace Movra.Game;

/// <summary>
/// Applies effects to the affected unit if all conditions hold. With "is_remove_flag" it stays active, and removes
/// those effects when it ends.
/// </summary>
public sealed class ConditionEffect(JsonTree prop) : XObjectEffect(prop)
{
    private bool m_hadAddEffect;

    private bool StaysActive => m_prop.GetBool("is_remove_flag");

    public override void SmartUpdate()
    {
        base.SmartUpdate();
        if (!m_master.IsAlive() || !m_attacker.IsAlive())
            Stop();
        if (m_hadAddEffect || state == STATE.STOPPED)
            return;
        m_hadAddEffect = true;
        // Evaluates all conditions with & instead of &&, so that each one draws its random number in any case.
        var holds = HasSkill() & PassesLevelTest() & PassesChance();
        if (IsAtDistance())
        {
            if (m_prop.GetStringList("condition_hero_id") is [var hero, var present, var absent, ..])
                AddObjectEffectTo(m_master, Side.GetHero(hero) != null ? present : absent);
            else if (holds)
                AddEffectsTo(m_master);
        }
        if (!StaysActive)
            Stop();
    }

    protected override void OnStop()
    {
        if (StaysActive && m_master.IsAlive())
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

    private bool PassesChance() =>
        m_prop.GetFloat("condition_rate") is not 0 and var rate && GlobalManager.combatRandom.value <= rate;

    // Only effects of an attack have a centre. For other effects the distance doesn't matter.
    private bool IsAtDistance() =>
        m_prop.GetIntList("condition_grid_distance") is not [var min, var max]
            || m_prop["area_center"] is not Vector3 center
        || (GridManager.instance.GetGridDistance(m_master.GetPosition(), center) is var distance && distance >= min
            && distance <= max);
}
