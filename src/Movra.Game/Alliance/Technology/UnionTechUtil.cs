namespace Movra.Game;

/// <summary>
/// Looks up the technologies of alliances. The row of a level describes the upgrade to the next level.
/// </summary>
public static class UnionTechUtil
{
    /// <summary>
    /// The type of the tab with the skills. The table doesn't have this type: there, each skill is also a technology in
    /// one of the three trees.
    /// </summary>
    public const string SkillType = "5";

    private static JsonTree Table => ConfigManager.GetConfig("union_technology") ?? JsonTree.Empty;

    /// <summary>Returns the type of a technology, or an empty text if the technology is unknown.</summary>
    public static string GetTypeById(string techid) =>
        Table.SubTrees().FirstOrDefault(kind => kind.Row.ContainsKey(techid)).Key ?? "";

    /// <summary>Returns the rows of a technology by level, or null if the technology is unknown.</summary>
    public static JsonTree? GetTechList(string techid) =>
        GetTypeById(techid) is { Length: > 0 } type ? Table.GetSubJsonTree($"{type}.{techid}") : null;

    public static int GetMaxLevel(JsonTree? levels) => (levels?.Count ?? 0) - 1;

    public static int GetMaxLevel(string techid) => GetMaxLevel(GetTechList(techid));

    public static JsonTree? GetTechItem(string type, string techid, int lv) =>
        Table.GetSubJsonTree($"{type}.{techid}.{lv}");

    public static JsonTree? GetTechItem(string techid, int lv) => GetTechList(techid)?.GetSubJsonTree($"{lv}");

    public static JsonTree GetSkillList()
    {
        var skills = new JsonTree();
        foreach (var (id, levels) in Table.SubTrees().SelectMany(static kind => kind.Row.SubTrees()))
            if (levels.GetInt("0.activation") == 1)
                skills[id] = levels;
        return skills;
    }

    public static bool IsUnlock(string techid, int lv) =>
        IsUnlock(GetTechItem(techid, lv)?.GetSubJsonTree("need_tech"));

    public static bool IsSkillUnlock(string techid, int lv) =>
        IsUnlock(GetTechItem(techid, lv)?.GetSubJsonTree("skill_unlock"));

    public static bool IsUnlock(JsonTree? need) =>
        need is null || need.GetKeys().TrueForAll(id => IsLevelReached(id, need.GetInt(id)));

    public static bool IsLevelReached(string techid, int lv) =>
        GlobalManager.main_actor!.GetUnionController().GetTechLvById(techid) >= lv;

    public static bool IsPointEnough(string techid, int lv, int point) =>
        point >= GetTechItem(techid, lv)?.GetInt("POINT_T");

    public static bool IsEnergyEnough(string techid, int lv, int point) =>
        point >= GetTechItem(techid, lv)?.GetInt("POINT_E");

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
