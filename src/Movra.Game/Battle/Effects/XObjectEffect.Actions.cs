namespace Movra.Game;

// Hits, heals and visual effects that count as the sender's.
public partial class XObjectEffect
{
    /// <summary>Returns the effect's own damage type or, if it has none, that of its skill.</summary>
    public DAMAGE_TYPE GetDamageType()
    {
        if (m_prop.GetInt("damage_type") is not 0 and var ownType)
            return (DAMAGE_TYPE)ownType;
        if (m_skillProp.GetInt("damage_type") is not 0 and var ofSkill)
            return (DAMAGE_TYPE)ofSkill;
        GlobalManager.LogError($"bad damage type {effectID}");
        return DAMAGE_TYPE.PHYSICAL_ATTACK;
    }

    /// <summary>Hits a target with the damage of the sender's skill.</summary>
    public DamageCalResult DoEffectDamage(SceneObject? target, float depth, DAMAGE_TYPE type, int extra = 0) =>
        CombatController.DoDamage(target, CreateHit(0, type, extra), depth);

    /// <summary>Deals a fixed amount of damage. Does nothing if the amount is less than 1.</summary>
    public DamageCalResult DoDirectDamage(SceneObject? target, int amount, DAMAGE_TYPE type, int extra = 0) =>
        amount < 1 ? DamageCalResult.EMPTY : CombatController.DoDamage(target, CreateHit(amount, type, extra), 1);

    /// <summary>
    /// Like <see cref="DoDirectDamage"/>, but names the target as its own attacker, so that the damage isn't reflected
    /// again.
    /// </summary>
    public DamageCalResult DoReflectDirectDamage(SceneObject? target, int amount, DAMAGE_TYPE type, int extra = 0) =>
        amount < 1 ? DamageCalResult.EMPTY : CombatController.DoDamage(target,
            CreateHit(amount, type, extra) with { attacker = target }, 1);

    /// <param name="amount">The amount to heal, if at least 1. Otherwise it depends on <paramref
    /// name="depth"/>.</param>
    public HealObject? DoEffectHeal(SceneObject? target, float depth, int amount = 0) =>
        CombatController.DoHeal(target, HealObject.GetHealContext(m_source) with { directHealValue = amount }, depth);

    /// <summary>
    /// The value of the effect's row at the level of its skill. It is passed along with hits but doesn't change their
    /// damage.
    /// </summary>
    protected int ExtraDamage => m_skillProp.IsEmpty ? 0 : GetAddValue(m_prop, m_skillProp.GetInt("level")).Rounded();

    protected float Depth => m_prop.GetFloat("depth", 1);

    /// <summary>
    /// Hits or heals a unit in the effect's area. Depending on the damage type, the effect hurts the sender's enemies,
    /// heals the sender's friends, or both.
    /// </summary>
    /// <returns>The damage, or null if the unit wasn't hit.</returns>
    protected int? HitOrHeal(SceneObject unit, int extra = 0)
    {
        var isFriend = unit.GetCombatController().camp == m_source.camp;
        var type = GetDamageType();
        if (isFriend && type is DAMAGE_TYPE.HEAL or DAMAGE_TYPE.PHYSICAL_AND_HEAL or DAMAGE_TYPE.MAGICAL_AND_HEAL)
            DoEffectHeal(unit, Depth);
        return isFriend || type is DAMAGE_TYPE.HEAL or DAMAGE_TYPE.NONE
            ? null
            : DoEffectDamage(unit, Depth, type, extra).value;
    }

    /// <summary>Restores health as the result of a hit. Effects that increase or prevent healing don't apply.</summary>
    protected void RestoreHealth(SceneObject unit, int amount)
    {
        var combat = unit.GetCombatController();
        CombatStatMgr.instance.PushCombatHeal(
            m_source.attackerUID, m_source.attackerUID, Math.Min(combat.GetMaxHP() - combat.GetHP(), amount));
        combat.HealHP(amount);
        GlobalManager.instance.playbackRecorder.RecordHeal(unit);
    }

    /// <summary>
    /// Returns the position of the row's "bone" on the affected unit, or the unit's own position if no bone is given.
    /// </summary>
    protected Vector3 BonePosition()
    {
        var body = m_master.GetAnimationController();
        return m_prop.GetString("bone") is { Length: > 0 } name && body.CheckFindAttach(name) is { } bone
            ? body.DeterministicPosition(bone)
            : m_master.GetPosition();
    }

    /// <summary>Shows the visual effect named in a column of the row, if any, at a position.</summary>
    protected void ShowAt(string column, Vector3 pos, SceneObject? from)
    {
        if (m_prop.GetString(column) is { Length: > 0 } id)
            ObjectBuilder.CreateFxEffect(
                JsonTree.Create("fx_id", id, "src_pos", pos, "sender", from, "belong_skill_id", m_belongSkillID));
    }

    /// <summary>Attaches the visual effect named in a column of the row, if any, to the affected unit.</summary>
    protected void ShowOnUnit(string column, SceneObject? from)
    {
        if (m_prop.GetString(column) is { Length: > 0 } id)
            View.AddFX(from, id);
    }

    /// <summary>Shoots the projectile named in a column of the row at a unit.</summary>
    /// <param name="origin">The starting point; null to start at <paramref name="from"/>.</param>
    /// <returns>The projectile's uid. It is empty if there is no projectile, and then <paramref name="onHit"/> is never
    /// called.</returns>
    protected string Shoot(string column, SceneObject? from, Vector3? origin, SceneObject? target,
        CsCallbackFunc onHit) =>
            m_prop.GetString(column) is { Length: > 0 } id
                ? UidOf(ObjectBuilder.CreateFxEffect(JsonTree.Create(
                    "fx_id", id, "sender", from, origin is null ? "src_object" : "src_pos", origin ?? (object?)from,
                    "target_object", target, "on_hit", onHit)))
                : "";

    // The objects of visual effects are reused, so callers identify an effect by its uid.
    private static string UidOf(SceneObject? fx) => fx != null ? fx.Need<FxEffect>().uid : "";

    private DamageContext CreateHit(int amount, DAMAGE_TYPE type, int extra) =>
        DamageObject.GetDamageContext(m_source) with { damageType = type, directDmgValue = amount,
            addDmgValue = extra };
}
