namespace Movra.Game;

// Finds where a building stands or could stand, and takes the player there.
public partial class ZubCityController
{
    private static readonly string[] s_buildGuidance =
        [EnumBuildName.Hospital, EnumBuildName.Embassy, EnumBuildName.Institute, EnumBuildName.Warehouse,
            EnumBuildName.Marching_Tent];

    private static readonly string[] s_upgradeGuidance = ["B16", "B17", "B18", "B19", "B20", "B24", "B25", "B27",
        "B32", "B38"];

    /// <summary>Raising these costs diamonds: others go first.</summary>
    private static readonly string[] s_diamondTypes = ["B16", "B25", "B27", "B32"];

    /// <summary>Puts slots that open earlier first.</summary>
    public static int SortBuild(string a, string b)
    {
        var order = UnlockLevel(a).CompareTo(UnlockLevel(b));
        return order != 0
            ? order
            : int.Parse(a, CultureInfo.InvariantCulture).CompareTo(int.Parse(b, CultureInfo.InvariantCulture));
    }

    /// <summary>The slot of a building, or a free one for it; an empty text when there is none.</summary>
    public string? FindBuild(string build_id, bool newBuild)
    {
        try
        {
            if (!newBuild && GetBuildIduById(build_id) is { Length: > 0 } own)
                return own;
            var row = GetBuildingCfg(build_id, BuildingRule.FirstLevel(build_id))
                ?? throw new InvalidOperationException($"{build_id} has no first level");
            // A hall that comes with a higher castle would take the place of another.
            var free = CheckBuildCondition(row, out _) ? FreeSlots(GetBuildType(build_id)) : [];
            if (row.GetObject("site") is null)
                return free.FirstOrDefault() ?? "";
            return row.GetStringList("site").Find(free.Contains) ?? "";
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
            return null;
        }
    }

    /// <summary>
    /// Whether something useful could be built or raised; takes the player there unless it is only a check.
    /// </summary>
    public bool CheckCanBuildIdu(bool onlyCheck)
    {
        var target =
            s_buildGuidance.Select(type => FindBuild(type, true)).FirstOrDefault(idu => !string.IsNullOrEmpty(idu))
                ?? s_buildGuidance.Select(GetCanUpgradeBuildIdu).FirstOrDefault(idu => !string.IsNullOrEmpty(idu));
        if (target is null)
            return false;
        if (!onlyCheck)
            GuideTo(target);
        return true;
    }

    /// <summary>Takes the player to the building that it is best to raise.</summary>
    public void CheckCanUpgradeBuild()
    {
        string? chosen = null;
        JsonTree? entry = null;
        var features = Object.GetFeatureController();
        foreach (var type in s_upgradeGuidance)
        {
            if (!CheckBuilding(type) || !features.CheckFeatureIsUnlock(type))
                continue;
            var candidate = GetMinLvCanUpdateById(type);
            if (chosen is null || IsBetter(type, candidate, chosen, entry))
                (chosen, entry) = (type, candidate);
        }
        if (chosen is not null)
            GuideTo((entry ?? GetBuildIduByIdASortByLv(chosen)!).GetString("build_idu"));
    }

    /// <summary>Takes the player to the highest building of a type.</summary>
    public string FindBuildingById(string build_id, bool showArrow)
    {
        var idu = showArrow ? GetBuildIduByIdSortByLv(build_id) : "";
        if (idu.Length > 0)
            GuideTo(idu);
        return idu;
    }

    /// <summary>
    /// Whether the castle allows a place for a type of building whose island has still to be conquered.
    /// </summary>
    public bool HasSlotOnIsland(string build_id) => ConfigManager.Table("building_pos").SubTrees().Any(slot =>
        slot.Row.GetString("type") == GetBuildType(build_id) && UnlockLevel(slot.Key) <= castleLevel
            && !isUnlockBuilding(slot.Key));

    /// <summary>Which castle a place of the city waits for; null once it is open.</summary>
    public string? CheckSlotIsOpen(string build_idu) => UnlockLevel(build_idu) is var level && level <= castleLevel
        ? null
        : Localization.NameValue(Localization.Get("lord_talents_9"),
            $"{BuildingScreens.Title(EnumBuildName.Castle)} Lv.{level}");

    private static void GuideTo(string build_idu) =>
        ZhuChengCityController.MoveToBuildIdu(build_idu,
            () => ArrowManager.ShowArrowByBuildIds(build_idu, false), true);

    private static int UnlockLevel(string build_idu) =>
        ConfigManager.GetConfig("building_pos", build_idu)?.GetInt("unlock_b1_lv") ?? 0;

    private bool IsBetter(string type, JsonTree? candidate, string chosen, JsonTree? entry)
    {
        if (entry is null != candidate is null)
            return entry is null;
        var (level, best) = entry is not null
            ? (candidate!.GetInt("build_lv"), entry.GetInt("build_lv"))
            : (GetBuildIduByIdASortByLv(type)!.GetInt("build_lv"),
                GetBuildIduByIdASortByLv(chosen)!.GetInt("build_lv"));
        return level < best || (s_diamondTypes.Contains(chosen) && !s_diamondTypes.Contains(type));
    }

    private List<string> FreeSlots(string slotType)
    {
        var castle = castleLevel;
        var free = new List<string>();
        foreach (var (idu, value) in ConfigManager.GetConfig("building_pos") ?? JsonTree.Empty)
        {
            if (value is JsonTree slot && slot.GetString("type") == slotType && slot.GetInt("unlock_b1_lv") <= castle
                && isUnlockBuilding(idu) && BuildingList?.ContainsKey(idu) != true)
                free.Add(idu);
        }
        free.Sort(SortBuild);
        return free;
    }
}
