namespace Movra.Game;

// Finds the slot of a building, or a free slot for a new one, and moves the view there.
public partial class ZubCityController
{
    private static readonly string[] s_typesToBuild =
        [EnumBuildName.Hospital, EnumBuildName.Embassy, EnumBuildName.Institute, EnumBuildName.Warehouse,
            EnumBuildName.Marching_Tent];

    private static readonly string[] s_typesToUpgrade = ["B16", "B17", "B18", "B19", "B20", "B24", "B25", "B27",
        "B32", "B38"];

    /// <summary>
    /// Building types whose upgrades cost diamonds. In the search for a building to upgrade, later types that cost none
    /// replace them, whatever their level.
    /// </summary>
    private static readonly string[] s_diamondTypes = ["B16", "B25", "B27", "B32"];

    /// <summary>Compares two slots: those that a lower castle level unlocks come first.</summary>
    public static int SortBuild(string a, string b)
    {
        var order = UnlockLevel(a).CompareTo(UnlockLevel(b));
        return order != 0
            ? order
            : int.Parse(a, CultureInfo.InvariantCulture).CompareTo(int.Parse(b, CultureInfo.InvariantCulture));
    }

    /// <summary>
    /// Returns the slot of an existing building or a free slot for a new one. Empty if there is none, null after an
    /// error.
    /// </summary>
    public string? FindBuild(string buildingType, bool newBuild)
    {
        try
        {
            if (!newBuild && GetBuildIduById(buildingType) is { Length: > 0 } existingSlotId)
                return existingSlotId;
            var row = GetBuildingCfg(buildingType, BuildingRule.FirstLevel(buildingType))
                ?? throw new InvalidOperationException($"{buildingType} has no first level");
            // Skip buildings that can't be built yet, because they would be given a slot that another building needs.
            var freeSlotIds = CheckBuildCondition(row, out _) ? FreeSlots(GetBuildType(buildingType)) : [];
            if (row.GetObject("site") is null)
                return freeSlotIds.FirstOrDefault() ?? "";
            return row.GetStringList("site").Find(freeSlotIds.Contains) ?? "";
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
            return null;
        }
    }

    /// <summary>
    /// Whether a useful building can be built or upgraded. Also moves the view to its slot, unless <paramref
    /// name="onlyCheck"/> is set.
    /// </summary>
    public bool CheckCanBuildIdu(bool onlyCheck)
    {
        var targetSlotId =
            s_typesToBuild.Select(type => FindBuild(type, true)).FirstOrDefault(slotId => !string.IsNullOrEmpty(slotId))
                ?? s_typesToBuild.Select(GetCanUpgradeBuildIdu).FirstOrDefault(slotId => !string.IsNullOrEmpty(slotId));
        if (targetSlotId is null)
            return false;
        if (!onlyCheck)
            GuideTo(targetSlotId);
        return true;
    }

    /// <summary>Moves the view to the building that should be upgraded next.</summary>
    public void CheckCanUpgradeBuild()
    {
        string? chosenType = null;
        JsonTree? chosenBuilding = null;
        var features = Object.GetFeatureController();
        foreach (var type in s_typesToUpgrade)
        {
            if (!CheckBuilding(type) || !features.CheckFeatureIsUnlock(type))
                continue;
            var candidate = GetMinLvCanUpdateById(type);
            if (chosenType is null || IsBetterTarget(type, candidate, chosenType, chosenBuilding))
                (chosenType, chosenBuilding) = (type, candidate);
        }
        if (chosenType is not null)
            GuideTo((chosenBuilding ?? GetBuildIduByIdASortByLv(chosenType)!).GetString("build_idu"));
    }

    /// <summary>
    /// Moves the view to the highest-level building of a type and returns its slot. If <paramref name="showArrow"/> is
    /// false, does nothing and returns an empty string.
    /// </summary>
    public string FindBuildingById(string buildingType, bool showArrow)
    {
        var slotId = showArrow ? GetBuildIduByIdSortByLv(buildingType) : "";
        if (slotId.Length > 0)
            GuideTo(slotId);
        return slotId;
    }

    /// <summary>
    /// Whether the castle's level allows another slot for a building type, but the slot's island isn't conquered yet.
    /// </summary>
    public bool HasSlotOnUnconqueredIsland(string buildingType) =>
        ConfigManager.Table("building_pos").SubTrees().Any(slot =>
        slot.Row.GetString("type") == GetBuildType(buildingType) && UnlockLevel(slot.Key) <= castleLevel
            && !isUnlockBuilding(slot.Key));

    /// <summary>
    /// Returns a text with the castle level that a slot needs, or null if the castle has reached that level.
    /// </summary>
    public string? GetSlotLockReason(string slotId) => UnlockLevel(slotId) is var level && level <= castleLevel
        ? null
        : Localization.NameValue(Localization.Get("lord_talents_9"),
            $"{BuildingScreens.Title(EnumBuildName.Castle)} Lv.{level}");

    private static void GuideTo(string slotId) =>
        ZhuChengCityController.MoveToBuildIdu(slotId,
            () => ArrowManager.ShowArrowByBuildIds(slotId, false), true);

    private static int UnlockLevel(string slotId) =>
        ConfigManager.GetConfig("building_pos", slotId)?.GetInt("unlock_b1_lv") ?? 0;

    private bool IsBetterTarget(string type, JsonTree? candidate, string chosenType, JsonTree? chosenBuilding)
    {
        if (chosenBuilding is null != candidate is null)
            return chosenBuilding is null;
        var (candidateLevel, chosenLevel) = chosenBuilding is not null
            ? (candidate!.GetInt("build_lv"), chosenBuilding.GetInt("build_lv"))
            : (GetBuildIduByIdASortByLv(type)!.GetInt("build_lv"),
                GetBuildIduByIdASortByLv(chosenType)!.GetInt("build_lv"));
        return candidateLevel < chosenLevel || (s_diamondTypes.Contains(chosenType) && !s_diamondTypes.Contains(type));
    }

    private List<string> FreeSlots(string slotType)
    {
        var currentLevel = castleLevel;
        var freeSlotIds = new List<string>();
        foreach (var (slotId, value) in ConfigManager.GetConfig("building_pos") ?? JsonTree.Empty)
        {
            if (value is JsonTree slot && slot.GetString("type") == slotType
                && slot.GetInt("unlock_b1_lv") <= currentLevel
                && isUnlockBuilding(slotId) && BuildingList?.ContainsKey(slotId) != true)
                freeSlotIds.Add(slotId);
        }
        freeSlotIds.Sort(SortBuild);
        return freeSlotIds;
    }
}
