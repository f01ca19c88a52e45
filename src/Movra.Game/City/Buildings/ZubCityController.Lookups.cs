namespace Movra.Game;

public partial class ZubCityController
{
    private static readonly string[] s_storedResources = ["G", "R", "S", "W", "I"];

    /// <summary>All buildings with their slots, in the order of the stored list.</summary>
    private IEnumerable<(string SlotId, JsonTree Entry)> Buildings
    {
        get
        {
            if (BuildingList is not { } list)
                yield break;
            foreach (var (slotId, value) in list)
                if (value is JsonTree entry)
                    yield return (slotId, entry);
        }
    }

    public static JsonTree? GetBuildingCfg(string? buildingType, int lv) =>
        string.IsNullOrEmpty(buildingType)
        ? null : ConfigManager.GetConfig("building", buildingType)?.GetSubJsonTree(Text(lv));

    public static string BuildingIdFindBuildingName(string buildingType) => "build_name_" + buildingType;

    /// <summary>Compares two buildings: the higher level comes first.</summary>
    public static int SortBuildingByLv(JsonTree? a, JsonTree? b) =>
        a is null || b is null ? 0 : b.GetInt("build_lv").CompareTo(a.GetInt("build_lv"));

    /// <summary>Returns the first building of a type, or null.</summary>
    public JsonTree? GetBuildById(string buildingType) => BuildingsOfType(buildingType).FirstOrDefault().Entry;

    /// <summary>Returns the slot of the first building of a type, or an empty string.</summary>
    public string GetBuildIduById(string buildingType) => BuildingsOfType(buildingType).FirstOrDefault().SlotId ?? "";

    public List<JsonTree> GetBuildListInfoById(string buildingType)
    {
        var found = new List<JsonTree>();
        foreach (var (slotId, entry) in BuildingsOfType(buildingType))
        {
            if (entry.GetString("build_idu").Length == 0)
                entry.SetString("build_idu", slotId);
            found.Add(entry);
        }
        return found;
    }

    public int GetBuildCount(string buildingType) => BuildingsOfType(buildingType).Count();

    /// <summary>Whether the city has a building of a type.</summary>
    public bool CheckBuilding(string buildingType) => BuildingsOfType(buildingType).Any();

    /// <summary>
    /// Counts the buildings of a type that have at least the given level. The type "build" stands for all types.
    /// </summary>
    public int GetBuildNumOfLv(string buildingType, int lv) => Buildings.Count(building =>
        (buildingType == "build"
            ? building.Entry.GetString("build_id").Length > 0
            : building.Entry.GetString("build_id") == buildingType)
        && building.Entry.GetInt("build_lv") >= lv);

    /// <summary>Returns the level of the first building of a type; 0 if there is none.</summary>
    public int GetBuildLv(string buildingType) => GetBuildById(buildingType)?.GetInt("build_lv") ?? 0;

    public int GetBuildLvWithBuilding(string buildingType)
    {
        if (GetBuildById(buildingType) is { } building)
            return building.GetInt("build_lv");
        Log.Error($"build_id:{buildingType} is not exit");
        return -1;
    }

    public int GetBuildLvWithBuilding(JsonTree? building, string slotId)
    {
        if (building?.ContainsKey("build_lv") == true)
            return building.GetInt("build_lv");
        Log.Error("curBuildData is not ContainsKey build_lv");
        return -1;
    }

    public int GetBuildLvByIdu(string slotId) => BuildingList?.GetSubJsonTree(slotId)?.GetInt("build_lv") ?? 0;

    public JsonTree? GetBuildByIdu(string? slotId)
    {
        if (string.IsNullOrEmpty(slotId))
        {
            Log.Error("Build Idu Is Null Or Empty");
            return null;
        }
        return BuildingList?.GetSubJsonTree(slotId) is { IsEmpty: false } building ? building : null;
    }

    public JsonTree CurBuildingData(string slotId) => BuildingList?.GetSubJsonTree(slotId) ?? new JsonTree();

    public JsonTree? GetCurBuildingCfg(string buildingType) => GetBuildingCfg(buildingType, GetBuildLv(buildingType));

    /// <summary>Returns the total production rate of all buildings of a type.</summary>
    public int GetSameBuildingInfo(string buildingType) =>
        BuildingsOfType(buildingType).Sum(building =>
            GetBuildingCfg(buildingType, building.Entry.GetInt("build_lv"))?.GetInt("effect_show.p_speed") ?? 0);

    /// <summary>Returns the slot of the highest-level building of a type, or an empty string.</summary>
    public string GetBuildIduByIdSortByLv(string buildingType) =>
        BuildingsOfType(buildingType).OrderByDescending(LevelOf).FirstOrDefault().SlotId ?? "";

    /// <summary>Returns the lowest-level building of a type with its slot, or null.</summary>
    public JsonTree? GetBuildIduByIdASortByLv(string buildingType) => BuildingsOfType(buildingType).OrderBy(LevelOf)
        .Select(building => JsonTree.Create(
            "build_id", buildingType, "idu", building.SlotId, "build_lv", LevelOf(building),
            "build_idu", building.SlotId))
        .FirstOrDefault();

    /// <summary>Returns how much of a resource the warehouse protects from plunder, without buffs.</summary>
    public int GetResLimit(string resourceCode) => s_storedResources.Contains(resourceCode)
        ? GetCurBuildingCfg(EnumBuildName.Warehouse)?.GetInt("effect.limit_" + resourceCode.ToLowerInvariant()) ?? 0
        : 0;

    /// <summary>Returns how much of a resource is safe from plunder, including buffs.</summary>
    public long GetShelteredRes(string resourceCode) =>
        (long)BuffRule.Increase(GetResLimit(resourceCode),
            Object.GetZubBuffController().GetTotalBuffValue(BuffKeys.CY_CELLAR));

    /// <summary>
    /// Returns how many times the player can pay a cost: at most <paramref name="maxNum"/>, but at least 1.
    /// </summary>
    public int GetNumBySelfRes(JsonTree needRes, int maxNum)
    {
        var resources = SelfRes;
        foreach (var (code, _) in needRes)
            if (needRes.GetFloat(code) is > 0 and var amount)
                maxNum = (int)Math.Min(maxNum, resources.GetInt64(code) / amount);
        return Math.Max(1, maxNum);
    }

    /// <summary>Returns the kind of slot that a building type needs, as used in the table "building_pos".</summary>
    public string GetBuildType(string buildingType) => GetBuildType(buildingType, ConfigManager.GetConfig("building"));

    public string GetBuildType(string buildingType, JsonTree? table)
    {
        // Check the exact type first, because "B38" also contains "B3".
        foreach (var (key, value) in (table ?? JsonTree.Empty).OrderBy(row => row.Key != buildingType))
            if (key.Contains(buildingType, StringComparison.Ordinal) && value is JsonTree levels
                && levels.Values.OfType<JsonTree>().FirstOrDefault() is { } first)
                return first.GetString("type");
        Log.Error($"build_id:{buildingType} , build_type is empty");
        return "";
    }

    /// <summary>Whether a slot can be used. Its island must be conquered and must have joined the city.</summary>
    public bool isUnlockBuilding(string slotId)
    {
        if (ConfigManager.GetConfig("building_pos", slotId) is not { } slot)
            return false;
        var level = Object.GetCTOController().CurLevel;
        var needed = slot.GetInt("dup_id", int.MaxValue);
        var nextIslandId = CTOMapDataController.instance?.nextMergeIslandIdu ?? 0;
        return needed < level
            && (nextIslandId < 1
                || (CTOMapDataController.LevelOf(nextIslandId) is { } mergingLevel && mergingLevel != Text(needed)));
    }

    private static int LevelOf((string SlotId, JsonTree Entry) building) => building.Entry.GetInt("build_lv");

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    private IEnumerable<(string SlotId, JsonTree Entry)> BuildingsOfType(string buildingType) =>
        Buildings.Where(building => building.Entry.GetString("build_id") == buildingType);
}
