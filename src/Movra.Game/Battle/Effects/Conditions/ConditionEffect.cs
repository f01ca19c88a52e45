namespace Movra.Game;

/// <summary>
/// Checks its conditions once and, if they hold, applies effects to the affected unit. With "is_remove_flag", stays
/// active and removes the effects "attach_effect_id" when it ends.
/// </summary>
public sealed class ConditionEffect(JsonTree prop) : XObjectEffect(prop)
{
    private bool m_wasChecked;

    private bool StaysActive => m_prop.GetBool("is_remove_flag");

    public override void SmartUpdate()
    {
        base.SmartUpdate();
        if (!m_master.IsAlive() || !m_attacker.IsAlive())
            Stop();
        if (m_wasChecked || state == STATE.STOPPED)
            return;
        m_wasChecked = true;
        // Uses & instead of && to evaluate all conditions, so that a failed one doesn't change which random numbers are
        // drawn.
        var conditionsHold = HasSkill() & PassesLevelTest() & PassesChance();
        if (IsInDistanceRange())
        {
            if (m_prop.GetStringList("condition_hero_id") is [var heroId, var effectIfPresent, var effectIfAbsent, ..])
                AddObjectEffectTo(m_master, Team.GetHero(heroId) != null ? effectIfPresent : effectIfAbsent);
            else if (conditionsHold)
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

    private SkillObject? GetCasterSkill(string id) => m_attacker!.GetCombatController().GetSkillObject(id);

    private bool HasSkill() =>
        m_prop.GetString("condition_skill_id") is not { Length: > 0 } id || GetCasterSkill(id) != null;

    private bool PassesLevelTest() => m_prop.GetString("condition_normal_check_skill_id") is not { Length: > 0 } id
        || (GetCasterSkill(id) is { } skill
            && GlobalManager.combatRandom.value <= skill.skillProp.GetFloat("level")
                / m_master.GetPropController().GetFloat("level"));

    private bool PassesChance() =>
        m_prop.GetFloat("condition_rate") is not 0 and var rate && GlobalManager.combatRandom.value <= rate;

    // Whether the unit's distance from the attack's centre is in the range "condition_grid_distance". Always true if
    // there is no such range, or if the effect has no centre because no attack caused it.
    private bool IsInDistanceRange() =>
        m_prop.GetIntList("condition_grid_distance") is not [var min, var max]
            || m_prop["area_center"] is not Vector3 center
        || (GridManager.instance.GetGridDistance(m_master.GetPosition(), center) is var distance && distance >= min
            && distance <= max);
}
