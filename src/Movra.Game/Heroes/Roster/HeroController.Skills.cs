namespace Movra.Game;

// The skills that heroes have, and the animation clips that present them.
public partial class HeroController
{
    private static readonly string[] s_skillColumns = ["sk1", "sk2", "sk3", "sk4"];

    private static int s_last_action_index = -1;

    /// <param name="skill_pos">The skill's column: "sk1", "sk2", ...</param>
    public static bool isSkillUnlock(string hero_id, string skill_pos, int star, int military_lv, int quality)
    {
        var need = ConfigManager.GetConfig("skill_hero_unlock", skill_pos) ?? JsonTree.Empty;
        return quality >= need.GetInt("need_quality") && star >= need.GetInt("need_star")
            && military_lv >= need.GetInt("need_rank");
    }

    /// <summary>Returns the number of the first legion skill that belongs to a quality.</summary>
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
    /// Returns a random clip of a hero's skills, or the victory clip. The same position in the list is avoided twice in
    /// a row.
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
        RowOf(hero_id).GetString(skill_pos) is { Length: > 0 } skill
            && GetHeroServerDataByID(hero_id)?.GetInt("skills." + skill) > 0;

    /// <summary>Returns the first skill that is available to the hero but not yet active, or an empty string.</summary>
    public string GetUnlockSkill(string hero_id, int star, int military_lv, int quality) =>
        Array.Find(s_skillColumns, place => isSkillUnlock(hero_id, place, star, military_lv, quality)
            && !IsHeroSkillActivate(hero_id, place))
            is { } next ? RowOf(hero_id).GetString(next) : "";
}
