namespace Movra.Game;

// Finds the skills of heroes and the animation clips for them.
public partial class HeroController
{
    private static readonly string[] s_skillColumns = ["sk1", "sk2", "sk3", "sk4"];

    private static int s_last_action_index = -1;

    /// <param name="skill_pos">The skill's column in the hero's row: "sk1", "sk2", ...</param>
    public static bool isSkillUnlock(string hero_id, string skill_pos, int star, int military_lv, int quality)
    {
        var need = ConfigManager.GetConfig("skill_hero_unlock", skill_pos) ?? JsonTree.Empty;
        return quality >= need.GetInt("need_quality") && star >= need.GetInt("need_star")
            && military_lv >= need.GetInt("need_rank");
    }

    /// <summary>
    /// Returns the number of the first legion skill that belongs to a quality, such as 6 for "sk6". Returns 0 for an
    /// unknown quality.
    /// </summary>
    public static int GetLegionSkillsStartIndex(int q) => q is >= 1 and <= 6 ? 5 * q + 1 : 0;

    /// <summary>Returns the animation clip that a figure plays for a skill.</summary>
    public static string? GetSkillActionName(string? skill_id) =>
        ConfigManager.GetConfig("skill", skill_id)?.GetString("execute_action_id");

    /// <summary>Returns the clips of a hero's skills without duplicates, or null if the hero is unknown.</summary>
    public static List<string>? GetHeroSkillActionName(string hero_id) =>
        ConfigManager.GetConfig("hero", hero_id) is { } row
            ? [.. (row.GetSubJsonTree("action") ?? JsonTree.Empty).ValuesList<string>()
                .Select(GetSkillActionName).OfType<string>().Where(static clip => clip.Length > 0).Distinct()]
            : null;

    /// <summary>
    /// Returns the clip of a random skill, or the victory clip. Avoids the list position that was chosen last time, so
    /// that the clips vary. Returns null if the hero is unknown.
    /// </summary>
    public static string? GetHeroRandSkillActionName(string hero_id)
    {
        if (GetHeroSkillActionName(hero_id) is not { } clips)
            return null;
        clips.Add("Win");
        var index = GlobalManager.random.Next(0, clips.Count);
        if (index == s_last_action_index)
            index = index < clips.Count - 1 ? index + 1 : Math.Max(0, index - 1);
        s_last_action_index = index;
        return clips[index];
    }

    public bool IsHeroSkillActivate(string hero_id, string skill_pos) =>
        GetHeroRow(hero_id).GetString(skill_pos) is { Length: > 0 } skill
            && GetHeroServerDataByID(hero_id)?.GetInt("skills." + skill) > 0;

    /// <summary>
    /// Returns the first skill that the hero meets the requirements for but doesn't have yet, or an empty string.
    /// </summary>
    public string GetUnlockSkill(string hero_id, int star, int military_lv, int quality) =>
        Array.Find(s_skillColumns, column => isSkillUnlock(hero_id, column, star, military_lv, quality)
            && !IsHeroSkillActivate(hero_id, column))
            is { } next ? GetHeroRow(hero_id).GetString(next) : "";
}
