namespace Movra.Game;

/// <summary>
/// Looks up alliance technologies in the table "union_technology". The row of a level describes the upgrade to the next
/// level.
/// </summary>
public static class UnionTechUtil
{
    /// <summary>
    /// The type of the skills tab. The table doesn't contain this type: each skill is a technology of one of the other
    /// types.
    /// </summary>
    public const string SkillType = "5";

    private static JsonTree Table => ConfigManager.GetConfig("union_technology") ?? JsonTree.Empty;

    /// <summary>Returns the type of a technology, or an empty text if the technology is unknown.</summary>
    public static string GetTypeById(string techid) =>
        Table.SubTrees().FirstOrDefault(type => type.Row.ContainsKey(techid)).Key ?? "";

    /// <summary>Returns the rows of a technology by level, or null if the technology is unknown.</summary>
    public static JsonTree? GetTechList(string techid) =>
        GetTypeById(techid) is { Length: > 0 } type ? Table.GetSubJsonTree($"{type}.{techid}") : null;

    public static int GetMaxLevel(JsonTree? levels) => (levels?.Count ?? 0) - 1;

    public static int GetMaxLevel(string techid) => GetMaxLevel(GetTechList(techid));

    /// <summary>Returns the row of one level of a technology, or null if there is none.</summary>
    public static JsonTree? GetTechItem(string type, string techid, int lv) =>
        Table.GetSubJsonTree($"{type}.{techid}.{lv}");

    public static JsonTree? GetTechItem(string techid, int lv) => GetTechList(techid)?.GetSubJsonTree($"{lv}");

    public static JsonTree GetSkillList()
    {
        var skills = new JsonTree();
        foreach (var (id, levels) in Table.SubTrees().SelectMany(static type => type.Row.SubTrees()))
            if (levels.GetInt("0.activation") == 1)
                skills[id] = levels;
        return skills;
    }

    public static bool IsUnlock(string techid, int lv) =>
        IsUnlock(GetTechItem(techid, lv)?.GetSubJsonTree("need_tech"));

    public static bool IsSkillUnlock(string techid, int lv) =>
        IsUnlock(GetTechItem(techid, lv)?.GetSubJsonTree("skill_unlock"));

    public static bool IsUnlock(JsonTree? requirements) =>
        requirements is null || requirements.GetKeys().TrueForAll(id => IsLevelReached(id, requirements.GetInt(id)));

    public static bool IsLevelReached(string techid, int lv) =>
        GlobalManager.main_actor!.GetUnionController().GetTechLvById(techid) >= lv;

    public static bool IsPointEnough(string techid, int lv, int points) =>
        points >= GetTechItem(techid, lv)?.GetInt("POINT_T");

    public static bool IsEnergyEnough(string techid, int lv, int energy) =>
        energy >= GetTechItem(techid, lv)?.GetInt("POINT_E");

    /// <summary>Returns the name of an effect in the player's language.</summary>
    /// <param name="index">The number of the effect in the row, counted from 1.</param>
    public static string FormatBuffKeyString(JsonTree? row, int index) =>
        FindEffectKey(row, index) is { } effect
        ? Localization.Get($"buff_name_{row!.GetString("target_f")}_{effect}") : "";

    public static string FormatBuffValueString(JsonTree? row, int index) => FindEffectKey(row, index) switch
    {
        null => "",
        var effect when PropertyFormatMgr.IsPercentage($"{row!.GetString("target_f")}_{effect}") =>
            row.GetFloat("buff_effect." + effect).ToString("0.00%", CultureInfo.InvariantCulture),
        var effect => row!.GetString("buff_effect." + effect),
    };

    private static string? FindEffectKey(JsonTree? row, int index) =>
        row?.GetSubJsonTree("buff_effect")?.GetKeys().ElementAtOrDefault(index - 1);
}
