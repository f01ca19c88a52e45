/*
 * Turns an attack's targets into effects, damage and healing. DoExecute first schedules the
 * skill's target effects, then resolves the damage type from both camps and schedules the hits,
 * which end in CombatController. All steps read the shared skill row and attack context, and timed
 * ones go through DelayCall.
 */
namespace Movra.Game;

// Applies an attack's hits, heals and effects to its targets.
public abstract partial class AttackController
{
    /// <summary>
    /// Adds the skill's effects to a target, and then hits or heals it as often as the skill's row says.
    /// </summary>
    public void DoExecute(SceneObject? target, float percent = 1)
    {
        if (!target.IsAlive())
            return;
        try
        {
            AddTargetEffects(target);
            var type = DamageObject.GetFinalDamageType(m_attackCxt.damageType, m_attackCxt.camp,
                SceneObjectEx.GetCamp(target));
            // Other damage types still get the effects above, but no hits.
            if (type is DAMAGE_TYPE.PHYSICAL_ATTACK or DAMAGE_TYPE.MAGICAL_ATTACK or DAMAGE_TYPE.HEAL)
                ScheduleHits(target, type == DAMAGE_TYPE.HEAL, percent);
        }
        catch (Exception exception)
        {
            // Logging here instead of rethrowing lets HitAll go on to the next unit.
            CombatEx.LogFailure("skill", SkillID, exception);
        }
    }

    public void AddEffect(SceneObject? target, string effectID) =>
        EffectBuilder.AddXObjectEffect(Attacker, target, m_attackCxt, effectID);

    protected void HitAll(IReadOnlyList<SceneObject> units)
    {
        for (var i = 0; i < units.Count; i++)
            DoExecute(units[i]);
    }

    /// <summary>Finds the units in the skill's "small_target_range" around a point.</summary>
    protected IReadOnlyList<SceneObject> FindUnitsAround(Vector3 point) =>
        XSkillExecuteState.FindTargetInSmallRange(Skill, m_attackCxt.camp, point) ?? [];

    private void ScheduleHits(SceneObject target, bool isHeal, float percent)
    {
        var (times, multipliers) = (Skill.GetFloatList("execute_begin_time"), Skill.GetFloatList("execute_depth"));
        // Times [0.2, 0.5] with depths [0.4, 0.6] and percent 0.5 give multipliers 0.2 and 0.3 at
        // those times. Without times, each depth hits at once. With times, there must be at least
        // as many depths.
        for (var i = 0; i < (times.Count > 0 ? times : multipliers).Count; i++)
        {
            var multiplier = multipliers[i] * percent;
            if (times.Count == 0)
                HitOrHeal(target, isHeal, multiplier);
            else
                DelayCall(times[i], _ => HitOrHeal(target, isHeal, multiplier));
        }
    }

    private void HitOrHeal(SceneObject target, bool isHeal, float multiplier)
    {
        // Builds the context when the hit lands, so it reads m_attackCxt as it is then.
        if (isHeal)
            CombatController.DoHeal(target, HealObject.GetHealContext(m_attackCxt), multiplier);
        else
            CombatController.DoDamage(target, DamageObject.GetDamageContext(m_attackCxt), multiplier);
    }

    private void AddTargetEffects(SceneObject target)
    {
        foreach (var entry in Skill.GetSubJsonTreeList("target_effect"))
        {
            var id = entry.GetString("id");
            // An unknown id ends the loop: earlier effects stay scheduled, later ones are dropped,
            // and the hits still follow.
            if (ConfigManager.GetConfig("effect", id) is null)
            {
                GlobalManager.LogError("effect config error" + id);
                return;
            }
            DelayCall(entry.GetFloat("begin_time"), _ => AddEffect(target, id));
        }
    }
}
