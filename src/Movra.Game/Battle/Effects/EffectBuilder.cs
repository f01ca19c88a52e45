namespace Movra.Game;

/// <summary>
/// Creates effects from the rows of the table "effect", and determines which effects are helpful or harmful.
/// </summary>
public static partial class EffectBuilder
{
    /// <summary>
    /// Creates the effect whose id is "effect_id" in the given parameters. Logs an error and returns null if that
    /// fails.
    /// </summary>
    public static XEffect? CreateEffect(JsonTree context)
    {
        var id = context.GetString("effect_id");
        context.prototype ??= ConfigManager.GetConfig("effect", id);
        if (!context.GetSceneObject("master").IsAlive())
            return LogAndReturnNull("create effect master is null");
        if (!s_createFuncs.TryGetValue(context.GetString("effect_type"), out var create))
            return LogAndReturnNull("unknown effect type, effect id :" + id);
        try
        {
            return create(context);
        }
        catch (Exception ex)
        {
            CombatEx.LogFailure("effect", id, ex);
            return null;
        }
    }

    /// <summary>Creates a bonus that applies only to the skill whose data is in "prop".</summary>
    public static XEffect? CreateSkillNumberEffect(JsonTree context)
    {
        var id = context.GetString("effect_id");
        context.prototype = ConfigManager.GetConfig("effect", id);
        return context.IsSubJsonTree("prop") && context.GetString("numeric_type") != ""
            ? new SkillNumericEffect(context)
            : LogAndReturnNull("create effect failed effect_id" + id);
    }

    public static JsonTree FillEffectCreateContext(string effectID, SceneObject source, SceneObject master,
        JsonTree skill) =>
            CreateContext(effectID, master, AttackContext.Create(source, skill));

    /// <summary>
    /// Applies an effect to a unit that was hit by an attack. The effect also gets the attack's "targets" and
    /// "area_center".
    /// </summary>
    /// <returns>The effect's uid, or an empty string if the effect was refused.</returns>
    public static string AddXObjectEffect(SceneObject? source, SceneObject? target, in AttackContext attack,
        string effectID)
    {
        if (target == null || target.IsCorpse() || target.IsDead())
            return "";
        var context = CreateContext(effectID, target, attack with { attacker = source });
        context["area_center"] = attack.areaCenter;
        context["targets"] = attack.targets;
        return AddEffect(target, context);
    }

    /// <returns>The effect's uid, or an empty string if the effect was refused.</returns>
    public static string AddXObjectEffect(
        SceneObject? source, SceneObject? target, string effectID, JsonTree skill, string camp, string attackerID,
        string attackerUID, JsonTree baseValues, JsonTree fixedBaseValues, JsonTree addedAmounts,
        JsonTree addedPercentages, int attackerLevel, JsonTree? lastEffectCtx = null)
    {
        if (!target.IsAlive())
            return "";
        var context = CreateContext(effectID, target, new AttackContext
        {
            attacker = source, attackerUID = attackerUID, attackerID = attackerID, attackerLevel = attackerLevel,
            camp = camp, attackerNakedNcp = baseValues, attackerNakedNcp2 = fixedBaseValues, effectEcp = addedAmounts,
            effectEcpPercent = addedPercentages, skillProp = skill,
        });
        context["last_effect_ctx"] = lastEffectCtx;
        return AddEffect(target, context);
    }

    /// <summary>Whether an effect is helpful. Invincible units accept only helpful effects.</summary>
    public static bool IsBufEffect(string effectID)
    {
        var row = GetRow(effectID);
        var type = row.GetString("effect_type");
        if (type == "ObjectNumeric")
            return row.GetInt("buff_type") == 1;
        if (type == "Composite")
            return row.GetStringList("attach_effect_id").TrueForAll(IsBufEffect);
        var typeRow = ConfigManager.GetConfig("effect_buf_type", type);
        if (typeRow is null)
            GlobalManager.LogException(new KeyNotFoundException($"unknown effect type :{type} effect id:{effectID}"));
        return typeRow?.GetString("buf_type") == "buf";
    }

    /// <summary>Whether super armour blocks an effect.</summary>
    public static bool IsBatiImmunityEffect(string effectID)
    {
        var row = GetRow(effectID);
        var type = row.GetString("effect_type");
        if (type == "ObjectNumeric")
            return row.GetInt("buff_type") == 2;
        if (type == "Composite")
            return row.GetStringList("attach_effect_id").Exists(IsBatiImmunityEffect);
        var typeRow = ConfigManager.GetConfig("effect_buf_type", type);
        if (typeRow is null)
            GlobalManager.LogError($"unknown effect type {type}, effect id {effectID}");
        return typeRow?.GetBool("bati_immunity") == true;
    }

    internal static string AddEffect(SceneObject target, JsonTree context) =>
        target.GetEffectController().AddEffect(CreateEffect(context));

    internal static JsonTree CreateContext(string effectID, SceneObject master, in AttackContext source) =>
        WriteAttackContext(new JsonTree { ["effect_id"] = effectID }, master, source);

    internal static JsonTree WriteAttackContext(JsonTree context, SceneObject master, in AttackContext source)
    {
        context["master"] = master;
        context["sender"] = source.attacker;
        context["skill_prop"] = source.skillProp;
        context["belong_skill_id"] = source.skillProp.GetString("id");
        context["level"] = source.skillProp.GetInt("level");
        context["camp"] = source.camp;
        context["attacker_uid"] = source.attackerUID;
        context["attacker_id"] = source.attackerID;
        context["attacker_level"] = source.attackerLevel;
        context["attacker_naked_ncp"] = source.attackerNakedNcp;
        context["attacker_naked_ncp_2"] = source.attackerNakedNcp2;
        context["effect_ecp"] = source.effectEcp;
        context["effect_ecp_p"] = source.effectEcpPercent;
        return context;
    }

    /// <summary>Reads the data that <see cref="WriteAttackContext"/> has written into an effect's parameters.</summary>
    internal static AttackContext ReadAttackContext(JsonTree context) => new()
    {
        attacker = context.GetSceneObject("sender"),
        skillProp = context.GetSubJsonTree("skill_prop", JsonTree.Empty),
        camp = context.GetString("camp"),
        attackerUID = context.GetString("attacker_uid"),
        attackerID = context.GetString("attacker_id"),
        attackerLevel = context.GetInt("attacker_level"),
        attackerNakedNcp = context.GetSubJsonTree("attacker_naked_ncp", JsonTree.Empty),
        attackerNakedNcp2 = context.GetSubJsonTree("attacker_naked_ncp_2", JsonTree.Empty),
        effectEcp = context.GetSubJsonTree("effect_ecp", JsonTree.Empty),
        effectEcpPercent = context.GetSubJsonTree("effect_ecp_p", JsonTree.Empty),
    };

    private static JsonTree GetRow(string effectID) => ConfigManager.GetConfig("effect", effectID) ?? JsonTree.Empty;

    private static XEffect? LogAndReturnNull(string message)
    {
        GlobalManager.LogError(message);
        return null;
    }
}
