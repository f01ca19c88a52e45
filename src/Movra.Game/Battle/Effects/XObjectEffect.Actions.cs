namespace Movra.Game;

// Hits, heals and visual effects for which the caster counts as the source.
public partial class XObjectEffect
{
    /// <summary>Returns the effect's own damage type or, if it has none, the damage type of its skill.</summary>
    public DAMAGE_TYPE GetDamageType()
    {
        if (m_prop.GetInt("damage_type") is not 0 and var ownDamageType)
            return (DAMAGE_TYPE)ownDamageType;
        if (m_skillProp.GetInt("damage_type") is not 0 and var skillDamageType)
            return (DAMAGE_TYPE)skillDamageType;
        GlobalManager.LogError($"bad damage type {effectID}");
        return DAMAGE_TYPE.PHYSICAL_ATTACK;
    }

    /// <summary>Hits a target with the normal damage of the caster's skill.</summary>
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

    /// <param name="amount">The amount to heal, if at least 1. Otherwise the amount is calculated from the caster's
    /// attack value times <paramref name="depth"/>.</param>
    public HealObject? DoEffectHeal(SceneObject? target, float depth, int amount = 0) =>
        CombatController.DoHeal(target, HealObject.GetHealContext(m_source) with { directHealValue = amount }, depth);

    /// <summary>
    /// The effect's value at the level of its skill. It is passed along with hits but doesn't change their damage.
    /// </summary>
    protected int ExtraDamage => m_skillProp.IsEmpty ? 0 : GetAddValue(m_prop, m_skillProp.GetInt("level")).Rounded();

    protected float Depth => m_prop.GetFloat("depth", 1);

    /// <summary>
    /// Hits or heals a unit, depending on the effect's damage type: hits the caster's enemies, heals the caster's
    /// friends, or both.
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

    /// <summary>Restores health without the effects that increase or prevent healing.</summary>
    protected void RestoreHealth(SceneObject unit, int amount)
    {
        var combat = unit.GetCombatController();
        CombatStatMgr.instance.PushCombatHeal(
            m_source.attackerUID, m_source.attackerUID, Math.Min(combat.GetMaxHP() - combat.GetHP(), amount));
        combat.HealHP(amount);
        GlobalManager.instance.playbackRecorder.RecordHeal(unit);
    }

    /// <summary>
    /// Returns the position of "bone" on the affected unit, or the unit's own position if there is no such bone.
    /// </summary>
    protected Vector3 BonePosition()
    {
        var body = m_master.GetAnimationController();
        return m_prop.GetString("bone") is { Length: > 0 } name && body.CheckFindAttach(name) is { } bone
            ? body.DeterministicPosition(bone)
            : m_master.GetPosition();
    }

    /// <summary>
    /// Shows a visual effect at a position. Its id is in the given column of the effect's row, which may be empty.
    /// </summary>
    protected void ShowFxAt(string column, Vector3 pos, SceneObject? sender)
    {
        if (m_prop.GetString(column) is { Length: > 0 } id)
            ObjectBuilder.CreateFxEffect(
                JsonTree.Create("fx_id", id, "src_pos", pos, "sender", sender, "belong_skill_id", m_belongSkillID));
    }

    /// <summary>
    /// Attaches a visual effect to the affected unit. Its id is in the given column of the effect's row, which may be
    /// empty.
    /// </summary>
    protected void ShowFxOnUnit(string column, SceneObject? sender)
    {
        if (m_prop.GetString(column) is { Length: > 0 } id)
            Avatar.AddFX(sender, id);
    }

    /// <summary>
    /// Shoots a projectile at a unit. The projectile's id is in the given column of the effect's row.
    /// </summary>
    /// <param name="origin">The starting point; null to start at <paramref name="shooter"/>.</param>
    /// <returns>The projectile's uid. It is empty if there is no projectile, and then <paramref name="onHit"/> is never
    /// called.</returns>
    protected string Shoot(string column, SceneObject? shooter, Vector3? origin, SceneObject? target,
        CsCallbackFunc onHit) =>
            m_prop.GetString(column) is { Length: > 0 } id
                ? UidOf(ObjectBuilder.CreateFxEffect(JsonTree.Create(
                    "fx_id", id, "sender", shooter,
                    origin is null ? "src_object" : "src_pos", origin ?? (object?)shooter,
                    "target_object", target, "on_hit", onHit)))
                : "";

    // Callers identify a visual effect by its uid, because its object is reused for other visual effects.
    private static string UidOf(SceneObject? fx) => fx != null ? fx.Need<FxEffect>().uid : "";

    private DamageContext CreateHit(int amount, DAMAGE_TYPE type, int extra) =>
        DamageObject.GetDamageContext(m_source) with { damageType = type, directDmgValue = amount,
            addDmgValue = extra };
}
