namespace Movra.Game;

// Checks the same conditions as the server, to disable buttons and to show what is missing.
public partial class ZubCityController
{
    private static readonly string[] s_resourceCodes = ["G", "D", "W", "I", "R", "S"];

    /// <summary>Whether a building can be built (level 1) or upgraded to the given level.</summary>
    /// <param name="condition">Text for the first unmet condition, possibly empty. Null if all conditions are met or
    /// the level doesn't exist.</param>
    public bool CanBuildBuilding(string buildingType, int lv, out string? condition)
    {
        condition = null;
        return GetBuildingCfg(buildingType, lv == 1 ? BuildingRule.FirstLevel(buildingType) : lv) is { } row
            && (lv != 1 || CheckNumCondition(buildingType, out condition))
            && CheckLordLvCondition(row, out condition)
            && CheckBuildCondition(row, out condition)
            && CheckResConditon(row, out condition)
            && CheckItemConditon(row, out condition);
    }

    public bool CheckNumCondition(string buildingType, out string? condition)
    {
        condition = null;
        var allowed = ConfigManager.GetConfig("building_num", BuildingRule.LimitRow(castleLevel));
        if (allowed is null || !allowed.ContainsKey(buildingType)
            || GetBuildCount(buildingType) < allowed.GetInt(buildingType))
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
        condition = DescribeLevel("word_LORD", needed);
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
            condition = DescribeLevel(BuildingIdFindBuildingName(type), CheckBuilding(type) ? level : 1);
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
        var resources = SelfRes;
        return !s_resourceCodes.Any(code => resources.GetInt64(code) < needed.GetInt64(code))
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
    public string? GetCanUpgradeBuildIdu(string buildingType) =>
        BuildingsOfType(buildingType).FirstOrDefault(building =>
        CanBuildBuilding(buildingType, LevelOf(building) + 1, out _)
            && TryGetBuildOnUpgradeQueenData(building.SlotId) is null).SlotId;

    /// <summary>
    /// Returns the building with the lowest level among those of a type that can be upgraded now, or null.
    /// </summary>
    public JsonTree? GetMinLvCanUpdateById(string buildingType) =>
        GetBuildListInfoById(buildingType).OrderBy(building => building.GetInt("build_lv"))
            .FirstOrDefault(building => CanBuildBuilding(buildingType, building.GetInt("build_lv") + 1, out _)
                && TryGetBuildOnUpgradeQueenData(building.GetString("build_idu")) is null);

    /// <summary>
    /// Whether the player has the given amount of a resource. If he doesn't and <paramref name="prompt"/> is true, also
    /// offers items that provide the resource.
    /// </summary>
    public bool CheckResIsEnough(string resourceCode, int amount, bool prompt)
    {
        var isEnough = SelfRes.GetInt64(resourceCode) >= amount;
        if (!isEnough && prompt)
            Shortage.OfferMore(resourceCode, amount);
        return isEnough;
    }

    /// <summary>Returns the action that the button on a building under construction should have.</summary>
    public UpgradeButtonState GetUpgradeBuildBtnState(string slotId) =>
        TryGetBuildOnUpgradeQueenData(slotId) is { } entry
            ? GetUpgradeBuildBtnState(slotId, entry.GetInt("time") - Now)
            : UpgradeButtonState.None;

    public UpgradeButtonState GetUpgradeBuildBtnState(string slotId, int secondsLeft)
    {
        var union = Object.GetUnionController();
        return secondsLeft < 1 ? UpgradeButtonState.None
            : Lord.vip_free_time >= secondsLeft ? UpgradeButtonState.Free
            : union.CanHelpBuilding(slotId, HelpBuilding) ? UpgradeButtonState.Help
            : union.CanHelpJoinUnion(slotId, HelpBuilding) ? UpgradeButtonState.JoinUnion
            : UpgradeButtonState.SpeedUp;
    }

    /// <summary>Whether the construction in a slot has so little time left that finishing it is free.</summary>
    public bool BuildintCanFree(string slotId) =>
        TryGetBuildOnUpgradeQueenData(slotId) is { } entry && Lord.vip_free_time >= entry.GetInt("time") - Now;

    /// <summary>Whether finishing the construction in a slot, or the current research, is free.</summary>
    public bool BuildingCanFreeBuild(string slotId) => BuildintCanFree(slotId) || TechCanFree();

    private static string DescribeLevel(string name, int level) =>
        Localization.NameValue(Localization.Join(Localization.Get(name), Localization.Get("word_grade")), level);

    private static bool ReportShortage(out string? condition)
    {
        condition = Localization.Get("msg_code_1412");
        return false;
    }
}
