using System.Text.RegularExpressions;
using Preloads = System.Collections.Generic.Dictionary<string, Movra.Game.WaitForLoadLevel.enProloadTypes>;

namespace Movra.Game;

/// <summary>
/// Lists the models, effects and sounds that a unit's skills need, so that they can be loaded before a battle.
/// </summary>
public sealed partial class PreloadController : XBattleSmartBehaviour
{
    private const int StateSkill = 4;

    /// <summary>The beginnings of the names of models without a death sound.</summary>
    private static readonly string[] s_modelsWithoutDeathSound =
        ["zhousizhidun", "aodingzhiqiang", "wangzhezhijian", "sadanfazhang"];

    private JsonTree? m_skills;
    private PropController? m_propCtrl;
    private CombatController? m_combatCtrl;

    /// <summary>Adds what a unit's skills need, and the sound of its death.</summary>
    public static void GetPreLoadSkillFxResources(Preloads preloads, JsonTree data)
    {
        var model = data.GetString("res_path");
        foreach (var id in (GetSkills(data, "skills", "skill") ?? JsonTree.Empty).Keys)
        {
            if (ConfigManager.GetConfig("skill", id) is not { } skill)
            {
                GlobalManager.LogError($"skill not exist id:{id} uid:{data.GetString("uid")}");
                continue;
            }
            AddSkill(preloads, skill, model);
            if (skill.GetString("summon_monster_id") is { Length: > 0 } summoned)
                GetSummonMonsterSkillFxResource(summoned, preloads);
        }
        if (Array.Exists(s_modelsWithoutDeathSound, name => model.StartsWith(name, StringComparison.Ordinal)))
            return;
        var sound = model + "_s_death";
        // All costumes of a main hero share one death sound, so the costume's number is removed.
        if (model.StartsWith("nvzhujue", StringComparison.Ordinal)
            || model.StartsWith("nanzhujue", StringComparison.Ordinal))
            sound = Digits().Replace(sound, "");
        preloads[sound] = WaitForLoadLevel.enProloadTypes.AudioClip;
    }

    /// <summary>Adds the model of a summoned monster, and what its skills need.</summary>
    public static void GetSummonMonsterSkillFxResource(string summonID, Preloads preloads)
    {
        if (ConfigManager.GetConfig("monster", summonID) is not { } monster)
        {
            GlobalManager.LogError("unknown monster id:" + summonID);
            return;
        }
        var model = monster.GetString("res_path");
        preloads[model] = WaitForLoadLevel.enProloadTypes.Template;
        foreach (var id in monster.GetSubJsonTree("skill", JsonTree.Empty)!.Keys)
            if (ConfigManager.GetConfig("skill", id) is { } skill)
                AddSkill(preloads, skill, model);
    }

    /// <summary>Adds what a status effect needs, including the effects attached to it.</summary>
    public static void GetPreLoadEffectFxResource(Preloads preloads, string effectID) =>
        AddEffect(preloads, effectID, []);

    protected override void OnStart()
    {
        base.OnStart();
        m_propCtrl = Object.FindPropController();
        m_combatCtrl = Object.GetComponent<CombatController>();
        if (m_propCtrl?.m_jsonTree is not { } unit)
            return;
        var actor = unit.GetSceneObject("actor");
        var ride = actor != null ? actor.FindPropController()?.GetSubJsonTree("ride_skill") : null;
        if (ride is null || unit.GetString("type") != "master")
        {
            m_skills = GetSkills(unit, "skill", "skills");
            return;
        }
        m_skills = GetSkills(unit, "skills", "skill")?.Clone() ?? new JsonTree();
        foreach (var (id, value) in ride)
        {
            if (value is not JsonTree skill)
                continue;
            skill.prototype ??= ConfigManager.GetConfig("skill", id);
            m_skills[id] = skill;
        }
    }

    private static JsonTree? GetSkills(JsonTree unit, string key, string fallbackKey) =>
        unit.GetSubJsonTree(key) ?? unit.GetSubJsonTree(fallbackKey);

    private static void AddSkill(Preloads preloads, JsonTree skill, string model)
    {
        if (skill.GetInt("skill_type") != StateSkill)
        {
            var defaultSound = $"{model}_s_{skill.GetString("execute_action_id").ToLowerInvariant()}";
            var sound = skill.GetString("sound_id") is { Length: > 0 } skillSound ? skillSound : defaultSound;
            preloads[sound] = WaitForLoadLevel.enProloadTypes.AudioClip;
        }
        foreach (var fx in GetIds(skill, "prepare_fx").Concat(GetIds(skill, "execute_fx")))
            FxEffect.GetPreLoadResource(fx, preloads);
        FxEffect.GetPreLoadResource(skill.GetString("heal_fx_id"), preloads);
        FxEffect.GetPreLoadResource(skill.GetString("damage_fx_id"), preloads);
        foreach (var effect in skill.GetStringList("landmine_effect_ids")
            .Concat(GetIds(skill, "target_effect")).Concat(GetIds(skill, "prepare_effect"))
            .Concat(GetIds(skill, "self_effect")))
            GetPreLoadEffectFxResource(preloads, effect);
    }

    private static IEnumerable<string> GetIds(JsonTree row, string column) =>
        row.GetSubJsonTree(column, JsonTree.Empty)!.Values.OfType<JsonTree>()
            .Select(static entry => entry.GetString("id"));

    private static void AddEffect(Preloads preloads, string id, HashSet<string> seen)
    {
        if (!seen.Add(id))
            return;
        if (ConfigManager.GetConfig("effect", id) is not { } effect)
        {
            GlobalManager.LogException(new KeyNotFoundException("unknown effect id:" + id));
            return;
        }
        foreach (var column in new[] { "start_fx_id", "fx_id", "complete_fx_id", "hit_fx_id" })
            FxEffect.GetPreLoadResource(effect.GetString(column), preloads);
        foreach (var fx in effect.GetStringList("fx_id_2"))
            FxEffect.GetPreLoadResource(fx, preloads);
        foreach (var attached in effect.GetStringList("attach_effect_id"))
            AddEffect(preloads, attached, seen);
    }

    [GeneratedRegex(@"\d+")]
    private static partial Regex Digits();
}
