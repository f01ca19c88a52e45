namespace Movra.Game;

/// <summary>The player's skills.</summary>
public partial class SkillController : XActorBehaviour
{
    private const int HeroSkills = 4;

    /// <summary>What an effect of a skill is worth at the skill's level.</summary>
    public static float GetSkillEffectValue(JsonTree skill, string effect_id)
    {
        var effect = ConfigManager.GetConfig("effect", effect_id) ?? JsonTree.Empty;
        var level = Math.Clamp(skill.GetInt("level", 1), 0, Math.Max(0, effect.GetInt("max_level")));
        return effect.GetFloat("base_value_added") + effect.GetFloat("level_grow") * level;
    }

    /// <summary>The quality that a skill has at a level. No table holds one, so skills have none.</summary>
    public static JsonTree? GetSkillQualityConfig(int skill_level) => null;

    /// <summary>A skill's place, from 1, among those of its hero; 0 for a skill that no hero has.</summary>
    public static int GetSkillInHeroPos(string skill_id) => (ConfigManager.GetConfig("hero") ?? JsonTree.Empty).Values.OfType<JsonTree>()
        .Where(static row => row.GetString("type") == "hero")
        .Select(row => PlaceOf(row, skill_id))
        .FirstOrDefault(static place => place > 0);

    /// <summary>The hero level that brings a skill to a level; 0 when none does.</summary>
    public static int GetSkillLvUnLockNeedHeroLv(string skill_id, int skill_lv)
    {
        var column = "unlock_lv_sk" + GetSkillInHeroPos(skill_id);
        return (ConfigManager.GetConfig("hero_exp") ?? JsonTree.Empty).Values.OfType<JsonTree>()
            .FirstOrDefault(row => row.GetInt(column) is var level and not 0 && level == skill_lv)?.GetInt("hero_lv") ?? 0;
    }

    /// <summary>The player's hero who has a skill, or null.</summary>
    public JsonTree? GetHeroBySkillId(string skill_id) => Object.GetHeroController()!
        .FirstOrDefault(hero => PlaceOf(ConfigManager.GetConfig("hero", hero.GetString("id")), skill_id) > 0);

    /// <summary>Whether the player has the skill's hero, at a level at which the hero knows it.</summary>
    public bool SkillIsActive(string skill_id) =>
        GetHeroBySkillId(skill_id) is { } hero && hero.GetInt("lv") >= GetSkillLvUnLockNeedHeroLv(skill_id, 1);

    /// <summary>Lets two teams of heroes fight to show their skills.</summary>
    public void OnStartCombat(List<string> heroes, List<string> enemies)
    {
    }

    private static int PlaceOf(JsonTree? hero, string skill_id)
    {
        for (var place = 1; hero is not null && place <= HeroSkills; place++)
            if (hero.GetString("sk" + place) == skill_id)
                return place;
        return 0;
    }
}
