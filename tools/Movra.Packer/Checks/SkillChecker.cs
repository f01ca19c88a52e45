using System.Text.Json.Nodes;
using Movra.Game;
using JsonArray = System.Text.Json.Nodes.JsonArray;

namespace Movra.Packer.Checks;

/// <summary>
/// Finds mistakes in the tables "skill", "effect", "monster" and "spawn" that would make a battle skip a row.
/// </summary>
/// <param name="tableOf">Returns a packed table by its name, or an empty object if there is no such table.</param>
internal sealed class SkillChecker(Func<string, JsonObject> tableOf, IReadOnlySet<string> textKeys)
{
    /// <summary>The tables that the checker reads.</summary>
    public static readonly string[] Tables = ["skill", "effect", "effect_buf_type", "fx", "hero", "monster", "spawn"];

    private const int MaxMonsters = 9;

    private static readonly string[] s_effectColumns =
    [
        "skill_effect_id", "init_effect_id", "target_effect", "self_effect", "prepare_effect", "summon_effect_ids",
        "small_target_effect_ids", "landmine_effect_ids", "condition_effect_id", "attach_effect_id",
        "attacker_attach_effect_id", "cast_effect", "end_effect", "end_effect_sender",
    ];

    private static readonly string[] s_fxColumns =
    [
        "prepare_fx", "execute_fx", "shake_effect", "damage_fx_id", "damage_shake_fx_id", "heal_fx_id",
        "heal_shake_fx_id", "fx_id", "fx_id_2", "start_fx_id", "hit_fx_id", "complete_fx_id",
    ];

    private static readonly string[] s_textColumns = ["name", "desc", "levelup_desc", "flow_tip"];

    /// <summary>
    /// The types of attack that need a visual effect to hit the target, such as a projectile. Each function returns
    /// whether a type of visual effect can do this.
    /// </summary>
    private static readonly Dictionary<string, Predicate<string>> s_hittingFxTypes = new()
    {
        ["fly"] = static type => FxHelper.IsFlyFx(type) || FxHelper.IsChainFx(type),
        ["fly_collider"] = FxHelper.IsFlyColliderFx,
        ["fall"] = FxHelper.IsFallFx,
        ["chain"] = static type => type == "chain_many",
    };

    /// <summary>
    /// The columns that certain types of effects require. ":2" after a column requires a list with at least two
    /// entries.
    /// </summary>
    private static readonly (string Types, string Columns)[] s_requiredColumns =
    [
        ("CurseSpread HuZhu DunJi TakeSoul Diyuheiyan Charge JingShiYiBang", "radius:2"),
        ("DamageGenerator", "radius:1"),
        ("ColliderDamage", "radius"),
        ("Heal Curse DamageGenerator WangShe StealNumeric SuckBlood ZhouYin", "count"),
        ("Bleed HuZhu ZhanShenZhiNu", "interval"),
        ("Bleed Kill_Percent XueJi", "percent"),
        ("MieShi", "percent:1"),
        ("ObjectNumeric", "buff_type"),
        ("ObjectNumeric ObjectNumericBaseAttackerEffect StealNumeric AddSkillNumeric ChangeSkillProp AddSkillPropNumeric", "numeric_type"),
        ("DamageDecrease DamagePercentDecrease DamageMulti DamageToHp DunJi ZhanShenZhiNu", "numeric_type"),
        ("ChangeSkillProp AddSkillPropNumeric HouYiExChangeNuHuo ZhouYin TakeSoul", "skill_id"),
        ("Thorn MoNengYongDong", "thorn_damage_type:1 damage_type"),
        ("HuZhu MoNengYongDong", "hit_fx_id"),
        ("CurseSpread CastFxToSender", "start_fx_id"),
        ("WangShe TakeSoul", "complete_fx_id"),
        ("Diyuheiyan", "attach_effect_id:2"),
        ("DoIfHasFlag XiangZhan", "condition_effect_id"),
        ("ForbidSkill", "skill_attr:1"),
        ("ForbidSkillType", "skill_type:1"),
        ("Reborn", "reborn_count"),
    ];

    private readonly JsonObject _skills = tableOf("skill");
    private readonly JsonObject _effects = tableOf("effect");
    private readonly JsonObject _buffTypes = tableOf("effect_buf_type");
    private readonly JsonObject _fx = tableOf("fx");
    private readonly JsonObject _monsters = tableOf("monster");
    private readonly HashSet<string> _units = [.. tableOf("hero").Concat(tableOf("monster")).Select(unit => unit.Key)];

    public IEnumerable<(string Table, string Row, string Error)> Check() =>
        Rows(_skills).SelectMany(row =>
            CheckSkill(row.Id, row.Row).Concat(CheckReferences(row.Row)).Select(error => ("skill", row.Id, error)))
            .Concat(Rows(_effects)
                .SelectMany(row =>
                    CheckEffect(row.Row).Concat(CheckReferences(row.Row)).Select(error => ("effect", row.Id, error))))
            .Concat(Rows(_monsters)
                .SelectMany(row => CheckMonster(row.Row).Select(error => ("monster", row.Id, error))))
            .Concat(Rows(tableOf("spawn"))
                .SelectMany(row => CheckSpawn(row.Row).Select(error => ("spawn", row.Id, error))));

    private static IEnumerable<(string Id, JsonObject Row)> Rows(JsonObject table) =>
        table.Select(row => (row.Key, row.Value as JsonObject ?? []));

    /// <summary>
    /// Returns the values of a column. The column may hold a single value, a list, or entries with an "id" or "fx_id"
    /// each.
    /// </summary>
    private static List<string> Values(JsonNode? column) => column switch
    {
        JsonArray list => [.. list.SelectMany(Values)],
        JsonObject entry when (entry["id"] ?? entry["fx_id"]) is JsonValue id => Values(id),
        JsonObject entries => [.. entries.SelectMany(entry => Values(entry.Value))],
        _ => $"{column}" is { Length: > 0 } value ? [value] : [],
    };

    private static bool IsThorn(JsonObject effect) => $"{effect["effect_type"]}" is "Thorn" or "MoNengYongDong";

    private IEnumerable<string> CheckMonster(JsonObject row) => (row["skill"] as JsonObject ?? [])
        .Where(skill => !_skills.ContainsKey(skill.Key)).Select(skill => $"there is no skill \"{skill.Key}\"");

    private IEnumerable<string> CheckSpawn(JsonObject row)
    {
        for (var wave = 1; row[$"wave_{wave}_heros"] is { } list; wave++)
        {
            if ($"{row[$"wave_{wave}_dist"]}" is "" or "0")
                yield return $"wave {wave} needs a \"wave_{wave}_dist\"";
            var total = 0;
            foreach (var pair in $"{list}".Split(',',
                StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).Chunk(2))
            {
                if (!_monsters.ContainsKey(pair[0]))
                    yield return $"there is no monster \"{pair[0]}\"";
                if (pair is [_, var text] && int.TryParse(text, null, out var count) && count >= 0)
                    total += count;
                else
                    yield return $"\"{pair[0]}\" needs a count";
            }
            if (total > MaxMonsters)
                yield return $"wave {wave} has more than {MaxMonsters} monsters, so they can't all line up";
        }
    }

    private IEnumerable<string> CheckSkill(string id, JsonObject row)
    {
        var condition = $"{row["skill_condition_type"] ?? "action"}";
        var isPassive = condition.EndsWith("state", StringComparison.Ordinal);
        if ($"{row["id"]}" != id)
            yield return "its \"id\" must be the same as its key";
        if (!CombatController.IsConditionType(condition))
            yield return $"there is no condition type \"{condition}\"";
        if ($"{row["skill_type"]}" is not ("1" or "2" or "3" or "4") || isPassive != ($"{row["skill_type"]}" == "4"))
            yield return "\"skill_type\" must be 1, 2 or 3, or 4 with a \"skill_condition_type\" that ends in \"state\"";
        if (!Enum.TryParse<TARGET_TYPE>($"{row["target_type"]}", out var target) || !Enum.IsDefined(target))
            yield return "it needs a known \"target_type\"";
        if ($"{row["is_bvr_skill"]}" == "true" && Values(row["bvr_skill_distance"]).Count == 0)
            yield return "it needs \"bvr_skill_distance\"";
        if (Values(row["summon_monster_id"]) is [var summoned] && !_units.Contains(summoned))
            yield return $"there is no hero or monster \"{summoned}\"";
        foreach (var bonus in Values(row["skill_effect_id"])
            .Where(bonus => _effects[bonus] is { } effect && effect["numeric_type"] is null))
            yield return $"\"skill_effect_id\" names \"{bonus}\", which needs a \"numeric_type\"";
        foreach (var error in isPassive ? [] : CheckCast(row))
            yield return error;
    }

    private IEnumerable<string> CheckCast(JsonObject row)
    {
        var attackType = $"{row["attack_type"]}";
        var (hitCount, depthCount) = (Values(row["execute_begin_time"]).Count, Values(row["execute_depth"]).Count);
        if (!AttackMgr.IsAttackType(attackType))
            yield return $"there is no attack type \"{attackType}\"";
        if (s_hittingFxTypes.TryGetValue(attackType, out var canHit)
            && !Values(row["execute_fx"]).Exists(fx => canHit($"{_fx[fx]?["type"]}")))
            yield return $"no visual effect in \"execute_fx\" can hit the targets of a \"{attackType}\" attack";
        if (!$"{row["execute_action_id"]}".StartsWith("Attack", StringComparison.Ordinal))
            yield return "its \"execute_action_id\" must name a clip that begins with \"Attack\"";
        if (depthCount < hitCount || (depthCount == 0 && $"{row["damage_type"]}" is not ("" or "4")))
            yield return "it needs an \"execute_depth\" for each hit";
    }

    private IEnumerable<string> CheckEffect(JsonObject row)
    {
        var type = $"{row["effect_type"]}";
        if (!EffectBuilder.Types.Contains(type))
            yield return $"there is no effect type \"{type}\"";
        else if (type is not ("ObjectNumeric" or "Composite") && !_buffTypes.ContainsKey(type))
            yield return $"\"effect_buf_type\" has no row \"{type}\"";
        foreach (var requirement in s_requiredColumns.Where(requirement => requirement.Types.Split(' ').Contains(type))
            .SelectMany(requirement => requirement.Columns.Split(' ')))
        {
            if (requirement.Split(':') is [var list, var minCount])
            {
                if ((row[list] as JsonArray)?.Count >= int.Parse(minCount, null))
                    continue;
                yield return $"\"{list}\" must be a list of {minCount} or more";
            }
            else if (row[requirement] is not JsonValue)
            {
                yield return $"it needs a single value for \"{requirement}\"";
            }
        }
        if (IsThorn(row) && Rows(_effects)
            .Any(other => IsThorn(other.Row)
                && Values(other.Row["thorn_damage_type"]).Contains($"{row["damage_type"]}")))
            yield return "thorns react to its \"damage_type\", so two units with thorns would never stop";
        if (type == "Composite" && ContainsEffect(row, row, []))
            yield return "its \"attach_effect_id\" makes it a part of itself";
    }

    private bool ContainsEffect(JsonObject whole, JsonObject part, HashSet<string> seen) =>
        Values(whole["attach_effect_id"]).Exists(id =>
            seen.Add(id) && _effects[id] is JsonObject inner && $"{inner["effect_type"]}" == "Composite"
            && (inner == part || ContainsEffect(inner, part, seen)));

    private IEnumerable<string> CheckReferences(JsonObject row)
    {
        // Looks up "complete_fx_id" in the table "effect" for "JumpAndAttack", where it names the effect of the
        // landing. For all other effects, it names a visual effect in the table "fx".
        string[] landingColumns = $"{row["effect_type"]}" == "JumpAndAttack" ? ["complete_fx_id"] : [];
        return FindMissing("effect", s_effectColumns.Concat(landingColumns), _effects.ContainsKey)
            .Concat(FindMissing("fx", s_fxColumns.Except(landingColumns), _fx.ContainsKey))
            .Concat(FindMissing("skill", ["skill_id", "condition_skill_id",
                "condition_normal_check_skill_id"], _skills.ContainsKey))
            .Concat(FindMissing("text", s_textColumns, textKeys.Contains));

        IEnumerable<string> FindMissing(string kind, IEnumerable<string> columns, Func<string, bool> exists) =>
            columns.SelectMany(column => Values(row[column])).Where(name => !exists(name))
                .Select(name => $"there is no {kind} \"{name}\"");
    }
}
