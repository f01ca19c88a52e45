/*
 * Turns one attack on one target into lost health and its side effects. A pooled object comes from
 * AllocateDamage, does its work in DoDamage and goes back through FreeDamage. DoDamage gets the
 * attacker's values from CalculateScp and lets listeners edit a pooled DamageCalContext.
 * ApplyDamage then lowers the health, may heal the attacker through __DoBloodSucking and calls
 * OnTargetKilled when no health is left. Both pooled objects are reused, so neither may be kept
 * once freed.
 */
namespace Movra.Game;

/// <summary>
/// Deals the damage of one hit. Hits never miss, are never critical and aren't reduced by a defence value. Effects can
/// change the damage in the event "damage_modify".
/// </summary>
public sealed partial class DamageObject : IResetable
{
    /// <summary>Hits of at least a quarter of the target's maximum health are shown as heavy.</summary>
    private const long HeavyHitDivisor = 4;

    /// <summary>Attackers can regain health by hitting. Amounts below this one aren't displayed.</summary>
    private const int MinShownAbsorption = 50;

    private static readonly SimplePool<DamageObject> s_dmgPool = new();

    private DamageContext m_context;

    public SceneObject target { get; private set; } = null!;

    public SceneObject? source => m_context.attacker;

    /// <summary>
    /// Falls back to an empty tree because Reset leaves the context without one.
    /// </summary>
    public JsonTree skillProp => m_context.skillProp ?? JsonTree.Empty;

    public DAMAGE_TYPE dmg_type => m_context.damageType;

    public int skillLevel => skillProp.GetInt("level", 1);

    public static DamageObject AllocateDamage(SceneObject target, in DamageContext context)
    {
        var hit = s_dmgPool.Allocate();
        (hit.target, hit.m_context) = (target, context);
        return hit;
    }

    public static void FreeDamage(DamageObject hit) => s_dmgPool.Free(hit);

    /// <summary>
    /// The -1 in directDmgValue makes DoDamage use the attacker's attack value, unless the caller
    /// later sets at least 1.
    /// </summary>
    public static DamageContext GetDamageContext(in AttackContext attack) => new()
    {
        attackerUID = attack.attackerUID,
        attacker = attack.attacker,
        attackerLevel = attack.attackerLevel,
        attackerNcp = attack.attackerNakedNcp,
        attackerNcp2 = attack.attackerNakedNcp2,
        attackerEcp = attack.effectEcp,
        attackerEcpPercent = attack.effectEcpPercent,
        skillProp = attack.skillProp,
        damageType = attack.damageType,
        camp = attack.camp,
        directDmgValue = -1,
    };

    /// <summary>
    /// Returns the type of damage for one target. Of the mixed types, friends get the healing and enemies the damage.
    /// </summary>
    public static DAMAGE_TYPE GetFinalDamageType(DAMAGE_TYPE type, string attackerCamp, string targetCamp) =>
        type is DAMAGE_TYPE.PHYSICAL_AND_HEAL or DAMAGE_TYPE.MAGICAL_AND_HEAL && attackerCamp == targetCamp
            ? DAMAGE_TYPE.HEAL
            : GetEnemyDamageType(type);

    /// <summary>
    /// Returns a unit's combat values with the bonuses of the skill that it is using. The caller has to free the
    /// returned tree.
    /// </summary>
    public static JsonTree CalculateScp(JsonTree? naked, JsonTree? naked2, JsonTree? bonuses, JsonTree? percentages,
        JsonTree skill)
    {
        var scp = JsonTree.AllocateJsonTree();
        scp.prototype = naked;
        // Sums the skill's and the effects' percentages first, so that they are applied to the
        // base values in one step and don't compound.
        var allPercentages = JsonTree.AllocateJsonTree();
        allPercentages.AddNumberic(skill.GetSubJsonTree("e_cp_p", JsonTree.Empty));
        allPercentages.AddNumberic(percentages ?? JsonTree.Empty);
        scp.AddByPercent(allPercentages, true);
        JsonTree.FreeJsonTree(allPercentages);
        // Flat amounts come after the percentages, which therefore don't scale them. A base of 100
        // with 20 percent and a flat 30 gives 150, not 156.
        scp.AddNumberic(skill.GetSubJsonTree("e_cp", JsonTree.Empty), true);
        scp.AddNumberic(bonuses ?? JsonTree.Empty, true);
        scp.AddNumberic(naked2 ?? JsonTree.Empty, true);
        return scp;
    }

    public DamageCalResult DoDamage(float depth)
    {
        if (!target.IsAlive() || target.GetPropController().GetString("type") == "artifact"
            || !GlobalManager.instance.isBattleStart)
            return DamageCalResult.EMPTY;
        var behavior = target.GetBehaviorController();
        // Returns before any event is raised, so listeners don't see a blocked hit.
        if (behavior.isWudi || behavior.noDamage)
        {
            target.FlowText(behavior.isWudi ? "flow_wudi" : "flow_block_physical_dmg");
            return DamageCalResult.EMPTY;
        }

        var attackerProps = CalculateScp(
            m_context.attackerNcp, m_context.attackerNcp2, m_context.attackerEcp,
            m_context.attackerEcpPercent, skillProp);
        var (attack, bloodAbsorb) = (attackerProps.GetInt("attack"), attackerProps.GetFloat("blood_absorb"));
        // Both needed values are read before this, because the pooled tree mustn't be used once
        // freed.
        JsonTree.FreeJsonTree(attackerProps);
        var record = DamageCalContext.Allocate();
        record.damageType = GetEnemyDamageType(dmg_type);
        // With -1 the hit takes the attack value. With 300 it takes 300, or 0 if the target
        // ignores direct damage; listeners can still raise that 0.
        record.value = m_context.directDmgValue < 1 ? attack : behavior.isNoDirectDmg ? 0 : m_context.directDmgValue;
        // The target's listeners run first, so the attacker's listeners see the value they left.
        target.RaiseEvent("damage_modify", "damage_result", record, "attacker", source);
        if (source.IsAlive())
            source.RaiseEvent("do_damage_modify", "damage_result", record);

        // The listeners may already have killed the target.
        var result = record.value < 1 || !target.IsAlive()
            ? DamageCalResult.EMPTY
            : ApplyDamage(record, behavior, bloodAbsorb);
        // The result is a separate value, so it outlives the record.
        DamageCalContext.Free(record);
        return result;
    }

    /// <summary>
    /// Drops the references, so that a pooled object doesn't hold on to units or trees.
    /// </summary>
    public void Reset() => (target, m_context) = (null!, default);

    private static DAMAGE_TYPE GetEnemyDamageType(DAMAGE_TYPE type) => type switch
    {
        DAMAGE_TYPE.PHYSICAL_AND_HEAL => DAMAGE_TYPE.PHYSICAL_ATTACK,
        DAMAGE_TYPE.MAGICAL_AND_HEAL => DAMAGE_TYPE.MAGICAL_ATTACK,
        _ => type,
    };

    /// <summary>
    /// Expects a living target and a value of at least 1. The "be_damage" event fires before the
    /// health is lowered, so its listeners still see the old health.
    /// </summary>
    private DamageCalResult ApplyDamage(DamageCalContext record, BehaviorController behavior, float bloodAbsorb)
    {
        var (store, combat) = (target.GetPropController(), target.GetCombatController());
        if (source != null && store.GetString("monster_type") is "common" or "boss")
            source.GetCombatController().AttackRecoverRage();
        behavior.OnDamage(this);
        target.RaiseEvent("be_damage", "attacker", source);
        // Health stops at 0, but record.value stays whole. A hit of 500 on 120 health sets
        // final_dmg_hp to 120, while statistics, absorption and the result use 500.
        var hp = combat.__DamageHP(record);
        CombatStatMgr.instance.PushCombatDamage(m_context.attackerUID, store.GetString("uid"), (int)record.damageType,
            record.value);
        __DoBloodSucking(bloodAbsorb - combat.GetCombatProps().GetFloat("re_blood"), record.value);
        GlobalManager.instance.playbackRecorder.RecordDamage(target);
        if (store.GetString("monster_type") is not ("tree" or "stone" or "maize"))
            target.FlowText(record.value * HeavyHitDivisor >= combat.GetMaxHP() ? "flow_heavy_dmg" : "flow_dmg",
                record.value);
        if (hp == 0)
            OnTargetKilled(behavior);
        return new DamageCalResult(record.value, record.type, record.damageType);
    }

    private void __DoBloodSucking(float points, int damage)
    {
        // Resistance above the attacker's points counts as 0 points, not as a negative rate. At a
        // rate of 0.1, 490 damage heals 49, which is too little to display, and 4 damage rounds to
        // 0 and heals nothing.
        var amount = (GetBloodAbsorbRate(Math.Max(0, points)) * damage).Rounded();
        if (amount < 1 || !source.IsAlive())
            return;
        // Records the full amount, even if HealHP restores less because the attacker is near
        // maximum health.
        CombatStatMgr.instance.PushCombatHeal(m_context.attackerUID, m_context.attackerUID, amount);
        source.GetCombatController().HealHP(amount);
        if (amount >= MinShownAbsorption)
            source.FlowText("flow_absorb_blood", amount, "+");
        GlobalManager.instance.playbackRecorder.RecordHeal(source);
    }

    private void OnTargetKilled(BehaviorController behavior)
    {
        if (source.IsAlive())
        {
            source.GetCombatController().KillRecoverRage(target);
            source.RaiseEvent("kill_enemy", "target", target);
        }
        // Runs even if the attacker is gone or dead, after a living one has received its rage and
        // the "kill_enemy" event.
        behavior.OnDeath(source);
    }
}
