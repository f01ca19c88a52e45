namespace Movra.Game;

// Hits, heals and visual effects in the sender's name.
public partial class XObjectEffect
{
    /// <summary>The effect's own type of damage, else that of its skill.</summary>
    public DAMAGE_TYPE GetDamageType()
    {
        if (m_prop.GetInt("damage_type") is not 0 and var own)
            return (DAMAGE_TYPE)own;
        if (m_skillProp.GetInt("damage_type") is not 0 and var ofSkill)
            return (DAMAGE_TYPE)ofSkill;
        GlobalManager.LogError($"bad damage type {effectID}");
        return DAMAGE_TYPE.PHYSICAL_ATTACK;
    }

    /// <summary>A hit as strong as those of the sender's skill.</summary>
    public DamageCalResult DoEffectDamage(SceneObject? target, float depth, DAMAGE_TYPE type, int extra = 0) =>
        CombatController.DoDamage(target, HitOf(0, type, extra), depth);

    /// <summary>A hit of a given amount; less than 1 is no hit.</summary>
    public DamageCalResult DoDirectDamage(SceneObject? target, int amount, DAMAGE_TYPE type, int extra = 0) =>
        amount < 1 ? DamageCalResult.EMPTY : CombatController.DoDamage(target, HitOf(amount, type, extra), 1);

    /// <summary>
    /// As <see cref="DoDirectDamage"/>, with the target as its own attacker, so that nothing answers it.
    /// </summary>
    public DamageCalResult DoReflectDirectDamage(SceneObject? target, int amount, DAMAGE_TYPE type, int extra = 0) =>
        amount < 1 ? DamageCalResult.EMPTY : CombatController.DoDamage(target,
            HitOf(amount, type, extra) with { attacker = target }, 1);

    /// <param name="amount">From 1 on, what it heals; else the depth counts.</param>
    public HealObject? DoEffectHeal(SceneObject? target, float depth, int amount = 0) =>
        CombatController.DoHeal(target, HealObject.GetHealContext(m_source) with { directHealValue = amount }, depth);

    /// <summary>The row's value at the level of the skill, which a hit carries along.</summary>
    protected int Extra => m_skillProp.IsEmpty ? 0 : GetAddValue(m_prop, m_skillProp.GetInt("level")).Rounded();

    protected float Depth => m_prop.GetFloat("depth", 1);

    /// <summary>
    /// What a zone does to one who stands in it: it hurts the sender's enemies, heals his friends, or both.
    /// </summary>
    /// <returns>The damage; null where there was no hit.</returns>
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

    /// <summary>Gives health back that a hit has earned, past all that raises or forbids healing.</summary>
    protected void GiveBack(SceneObject unit, int amount)
    {
        var combat = unit.GetCombatController();
        CombatStatMgr.instance.PushCombatHeal(
            m_source.attackerUID, m_source.attackerUID, Math.Min(combat.GetMaxHP() - combat.GetHP(), amount));
        combat.HealHP(amount);
        GlobalManager.instance.playbackRecorder.RecordHeal(unit);
    }

    /// <summary>Where the row's "bone" is on the bearer, else where the bearer is.</summary>
    protected Vector3 BonePosition()
    {
        var body = m_master.GetAnimationController();
        return m_prop.GetString("bone") is { Length: > 0 } name && body.CheckFindAttach(name) is { } bone
            ? body.SteadyPosition(bone)
            : m_master.GetPosition();
    }

    /// <summary>Shows the visual effect that a column names, if any, once at a place.</summary>
    protected void ShowAt(string column, Vector3 pos, SceneObject? from)
    {
        if (m_prop.GetString(column) is { Length: > 0 } id)
            ObjectBuilder.CreateFxEffect(
                JsonTree.Create("fx_id", id, "src_pos", pos, "sender", from, "belong_skill_id", m_belongSkillID));
    }

    /// <summary>Attaches the visual effect that a column names, if any, to the bearer.</summary>
    protected void ShowOnBearer(string column, SceneObject? from)
    {
        if (m_prop.GetString(column) is { Length: > 0 } id)
            View.AddFX(from, id);
    }

    /// <summary>Sends the projectile that a column names to a unit.</summary>
    /// <param name="origin">Where it starts; without one, at its sender.</param>
    /// <returns>Its uid; empty when there is none, and then nothing arrives.</returns>
    protected string Shoot(string column, SceneObject? from, Vector3? origin, SceneObject? target,
        CsCallbackFunc onHit) =>
            m_prop.GetString(column) is { Length: > 0 } id
                ? UidOf(ObjectBuilder.CreateFxEffect(JsonTree.Create(
                    "fx_id", id, "sender", from, origin is null ? "src_object" : "src_pos", origin ?? (object?)from,
                    "target_object", target, "on_hit", onHit)))
                : "";

    // The objects of visual effects are used again, so they are remembered by uid.
    private static string UidOf(SceneObject? fx) => fx != null ? fx.Need<FxEffect>().uid : "";

    private DamageContext HitOf(int amount, DAMAGE_TYPE type, int extra) =>
        DamageObject.GetDamageContext(m_source) with { damageType = type, directDmgValue = amount,
            addDmgValue = extra };
}
