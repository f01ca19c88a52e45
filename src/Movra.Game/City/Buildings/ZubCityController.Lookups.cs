namespace Movra.Game;

public partial class ZubCityController
{
    private static readonly string[] s_storedResources = ["G", "R", "S", "W", "I"];

    /// <summary>All buildings with their slots, in the order of the stored list.</summary>
    private IEnumerable<(string Idu, JsonTree Entry)> Buildings
    {
        get
        {
            if (BuildingList is not { } list)
                yield break;
            foreach (var (idu, value) in list)
                if (value is JsonTree entry)
                    yield return (idu, entry);
        }
    }

    public static JsonTree? GetBuildingCfg(string? build_id, int lv) =>
        string.IsNullOrEmpty(build_id) ? null : ConfigManager.GetConfig("building", build_id)?.GetSubJsonTree(Text(lv));

    public static string BuildingIdFindBuildingName(string build_id) => "build_name_" + build_id;

    /// <summary>Compares two buildings: the higher level comes first.</summary>
    public static int SortBuildingByLv(JsonTree? a, JsonTree? b) =>
        a is null || b is null ? 0 : b.GetInt("build_lv").CompareTo(a.GetInt("build_lv"));

    public JsonTree? GetBuildById(string build_id) => BuildingsOfType(build_id).FirstOrDefault().Entry;

    /// <summary>The slot of the first building of a type, or an empty text.</summary>
    public string GetBuildIduById(string build_id) => BuildingsOfType(build_id).FirstOrDefault().Idu ?? "";

    public List<JsonTree> GetBuildListInfoById(string build_id)
    {
        var found = new List<JsonTree>();
        foreach (var (idu, entry) in BuildingsOfType(build_id))
        {
            if (entry.GetString("build_idu").Length == 0)
                entry.SetString("build_idu", idu);
            found.Add(entry);
        }
        return found;
    }

    public int GetBuildCount(string build_id) => BuildingsOfType(build_id).Count();

    public bool CheckBuilding(string build_id) => BuildingsOfType(build_id).Any();

    /// <summary>
    /// Counts the buildings of a type that have at least the given level. The type "build" stands for all types.
    /// </summary>
    public int GetBuildNumOfLv(string build_id, int lv) => Buildings.Count(building =>
        (build_id == "build"
            ? building.Entry.GetString("build_id").Length > 0
            : building.Entry.GetString("build_id") == build_id)
        && building.Entry.GetInt("build_lv") >= lv);

    public int GetBuildLv(string build_id) => GetBuildById(build_id)?.GetInt("build_lv") ?? 0;

    public int GetBuildLvWithBuilding(string build_id)
    {
        if (GetBuildById(build_id) is { } building)
            return building.GetInt("build_lv");
        Log.Error($"build_id:{build_id} is not exit");
        return -1;
    }

    public int GetBuildLvWithBuilding(JsonTree? building, string build_idu)
    {
        if (building?.ContainsKey("build_lv") == true)
            return building.GetInt("build_lv");
        Log.Error("curBuildData is not ContainsKey build_lv");
        return -1;
    }

    public int GetBuildLvByIdu(string build_idu) => BuildingList?.GetSubJsonTree(build_idu)?.GetInt("build_lv") ?? 0;

    public JsonTree? GetBuildByIdu(string? build_idu)
    {
        if (string.IsNullOrEmpty(build_idu))
        {
            Log.Error("Build Idu Is Null Or Empty");
            return null;
        }
        return BuildingList?.GetSubJsonTree(build_idu) is { IsEmpty: false } building ? building : null;
    }

    public JsonTree CurBuildingData(string build_idu) => BuildingList?.GetSubJsonTree(build_idu) ?? new JsonTree();

    public JsonTree? GetCurBuildingCfg(string build_id) => GetBuildingCfg(build_id, GetBuildLv(build_id));

    /// <summary>Returns the total production rate of all buildings of a type.</summary>
    public int GetSameBuildingInfo(string build_id) =>
        BuildingsOfType(build_id).Sum(building =>
            GetBuildingCfg(build_id, building.Entry.GetInt("build_lv"))?.GetInt("effect_show.p_speed") ?? 0);

    /// <summary>Returns the slot of the highest-level building of a type, or an empty string.</summary>
    public string GetBuildIduByIdSortByLv(string build_id) =>
        BuildingsOfType(build_id).OrderByDescending(LevelOf).FirstOrDefault().Idu ?? "";

    /// <summary>Returns the lowest-level building of a type with its slot, or null.</summary>
    public JsonTree? GetBuildIduByIdASortByLv(string build_id) => BuildingsOfType(build_id).OrderBy(LevelOf)
        .Select(building => JsonTree.Create(
            "build_id", build_id, "idu", building.Idu, "build_lv", LevelOf(building), "build_idu", building.Idu))
        .FirstOrDefault();

    /// <summary>Returns how much of a resource the warehouse protects from plunder, without buffs.</summary>
    public int GetResLimit(string res_id) => s_storedResources.Contains(res_id)
        ? GetCurBuildingCfg(EnumBuildName.Warehouse)?.GetInt("effect.limit_" + res_id.ToLowerInvariant()) ?? 0
        : 0;

    /// <summary>Returns how much of a resource is safe from plunder, including buffs.</summary>
    public long GetShelteredRes(string res_id) =>
        (long)BuffRule.Increase(GetResLimit(res_id),
            Object.GetZubBuffController().GetTotalBuffValue(BuffKeys.CY_CELLAR));

    /// <summary>
    /// Returns how many times the player can pay a cost: at most <paramref name="maxNum"/>, but at least 1.
    /// </summary>
    public int GetNumBySelfRes(JsonTree needRes, int maxNum)
    {
        var own = SelfRes;
        foreach (var (code, _) in needRes)
            if (needRes.GetFloat(code) is > 0 and var amount)
                maxNum = (int)Math.Min(maxNum, own.GetInt64(code) / amount);
        return Math.Max(1, maxNum);
    }

    /// <summary>Returns the kind of slot that a building type needs, as used in the table "building_pos".</summary>
    public string GetBuildType(string build_id) => GetBuildType(build_id, ConfigManager.GetConfig("building"));

    public string GetBuildType(string build_id, JsonTree? table)
    {
        // Check the exact type first, because "B38" also contains "B3".
        foreach (var (key, value) in (table ?? JsonTree.Empty).OrderBy(row => row.Key != build_id))
            if (key.Contains(build_id, StringComparison.Ordinal) && value is JsonTree levels
                && levels.Values.OfType<JsonTree>().FirstOrDefault() is { } first)
                return first.GetString("type");
        Log.Error($"build_id:{build_id} , build_type is empty");
        return "";
    }

    /// <summary>Whether a slot can be used. Its island must be conquered and must have joined the city.</summary>
    public bool isUnlockBuilding(string build_idu)
    {
        if (ConfigManager.GetConfig("building_pos", build_idu) is not { } slot)
            return false;
        var level = Object.GetCTOController().CurLevel;
        var needed = slot.GetInt("dup_id", int.MaxValue);
        var merging = CTOMapDataController.instance?.nextMergeIslandIdu ?? 0;
        return needed < level
            && (merging < 1
                || (CTOMapDataController.LevelOf(merging) is { } mergingLevel && mergingLevel != Text(needed)));
    }

    private static int LevelOf((string Idu, JsonTree Entry) building) => building.Entry.GetInt("build_lv");

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    private IEnumerable<(string Idu, JsonTree Entry)> BuildingsOfType(string build_id) =>
        Buildings.Where(building => building.Entry.GetString("build_id") == build_id);
}
