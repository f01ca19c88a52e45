namespace Movra.Game;

// Checks the same conditions as the server, to disable buttons and to show what is missing.
public partial class ZubCityController
{
    private static readonly string[] s_resourceCodes = ["G", "D", "W", "I", "R", "S"];

    /// <summary>Whether a building can be built (level 1) or upgraded to the given level.</summary>
    /// <param name="condition">Text for the first unmet condition, possibly empty. Null if all conditions are met or
    /// the level doesn't exist.</param>
    public bool CanBuildBuilding(string build_id, int lv, out string? condition)
    {
        condition = null;
        return GetBuildingCfg(build_id, lv == 1 ? BuildingRule.FirstLevel(build_id) : lv) is { } row
            && (lv != 1 || CheckNumCondition(build_id, out condition))
            && CheckLordLvCondition(row, out condition)
            && CheckBuildCondition(row, out condition)
            && CheckResConditon(row, out condition)
            && CheckItemConditon(row, out condition);
    }

    public bool CheckNumCondition(string build_id, out string? condition)
    {
        condition = null;
        var allowed = ConfigManager.GetConfig("building_num", BuildingRule.LimitRow(castleLevel));
        if (allowed is null || !allowed.ContainsKey(build_id) || GetBuildCount(build_id) < allowed.GetInt(build_id))
            return true;
        condition = "";
        return false;
    }

    public bool CheckLordLvCondition(JsonTree? row, out string? condition)
    {
        condition = null;
        if (row is null)
            return false;
        var needed = row.GetInt("lord_lv");
        if (Lord.lordLv >= needed)
            return true;
        condition = MissingLevel("word_LORD", needed);
        return false;
    }

    public bool CheckBuildCondition(JsonTree? row, out string? condition)
    {
        condition = null;
        if (row is null)
            return false;
        condition = "";
        if (row.GetSubJsonTree("need_build") is not { } needed)
            return true;
        foreach (var (type, _) in needed)
        {
            var level = needed.GetInt(type);
            if (level < 1 || BuildingsOfType(type).Any(building => LevelOf(building) >= level))
                continue;
            condition = MissingLevel(BuildingIdFindBuildingName(type), CheckBuilding(type) ? level : 1);
            return false;
        }
        return true;
    }

    public bool CheckResConditon(JsonTree? row, out string? condition)
    {
        condition = null;
        if (row is null)
            return false;
        var needed = row.GetSubJsonTree("need_res") ?? JsonTree.Empty;
        var own = SelfRes;
        return !s_resourceCodes.Any(code => own.GetInt64(code) < needed.GetInt64(code))
            || ReportShortage(out condition);
    }

    public bool CheckItemConditon(JsonTree? row, out string? condition)
    {
        condition = null;
        if (row is null)
            return false;
        var needed = row.GetSubJsonTree("need_item") ?? JsonTree.Empty;
        var items = Object.GetZubItemController();
        return !needed.Any(item => items.GetItemCount(item.Key) < needed.GetInt(item.Key))
            || ReportShortage(out condition);
    }

    /// <summary>Returns the slot of the first building of a type that can be upgraded now, or null.</summary>
    public string? GetCanUpgradeBuildIdu(string build_id) => BuildingsOfType(build_id).FirstOrDefault(building =>
        CanBuildBuilding(build_id, LevelOf(building) + 1, out _)
            && TryGetBuildOnUpgradeQueenData(building.Idu) is null).Idu;

    /// <summary>Returns the lowest-level building of a type that can be upgraded, or null.</summary>
    public JsonTree? GetMinLvCanUpdateById(string build_id) =>
        GetBuildListInfoById(build_id).OrderBy(building => building.GetInt("build_lv"))
            .FirstOrDefault(building => CanBuildBuilding(build_id, building.GetInt("build_lv") + 1, out _));

    /// <summary>
    /// Whether the player has the given amount of a resource. If not, and with <paramref name="prompt"/>, offers items
    /// that provide the resource.
    /// </summary>
    public bool CheckResIsEnough(string res_id, int num, bool prompt)
    {
        var isEnough = SelfRes.GetInt64(res_id) >= num;
        if (!isEnough && prompt)
            Shortage.OfferMore(res_id, num);
        return isEnough;
    }

    /// <summary>Returns the action that is available for the construction in a slot.</summary>
    public UpgradeButtonState GetUpgradeBuildBtnState(string build_idu) =>
        TryGetBuildOnUpgradeQueenData(build_idu) is { } entry
            ? GetUpgradeBuildBtnState(build_idu, entry.GetInt("time") - Now)
            : UpgradeButtonState.None;

    public UpgradeButtonState GetUpgradeBuildBtnState(string build_idu, int sec)
    {
        var union = Object.GetUnionController();
        return sec < 1 ? UpgradeButtonState.None
            : Lord.vip_free_time >= sec ? UpgradeButtonState.Free
            : union.CanHelpBuilding(build_idu, HelpBuilding) ? UpgradeButtonState.Help
            : union.CanHelpJoinUnion(build_idu, HelpBuilding) ? UpgradeButtonState.JoinUnion
            : UpgradeButtonState.SpeedUp;
    }

    /// <summary>Whether the construction in a slot has so little time left that finishing it is free.</summary>
    public bool BuildintCanFree(string build_idu) =>
        TryGetBuildOnUpgradeQueenData(build_idu) is { } entry && Lord.vip_free_time >= entry.GetInt("time") - Now;

    /// <summary>Whether finishing the construction in a slot, or the running study, is free.</summary>
    public bool BuildingCanFreeBuild(string build_idu) => BuildintCanFree(build_idu) || TechCanFree();

    private static string MissingLevel(string name, int level) =>
        Localization.NameValue(Localization.Join(Localization.Get(name), Localization.Get("word_grade")), level);

    private static bool ReportShortage(out string? condition)
    {
        condition = Localization.Get("msg_code_1412");
        return false;
    }
}
