namespace Movra.Game;

// The alliance's forts, flags and mines: the existing ones, and the conditions and costs of new ones.
public partial class ZubUnionController
{
    /// <summary>Fired after the alliance's buildings have been reloaded.</summary>
    public const string BuildingsChanged = "union_building_news";

    private const string BuildTable = "union_build", FirstFort = "UB1", Flag = "UB9";

    private static readonly string[] s_unlockConditions = ["need_member", "clan_power", "flags_num", "need_build"];

    private static JsonTree BuildRows => ConfigManager.GetConfig(BuildTable) ?? JsonTree.Empty;

    public static JsonTree? GetUnionBuildingCfgById(string id) => ConfigManager.GetConfig(BuildTable, id);

    public static List<JsonTree> GetUnionBuildingCfg(MAP_TP tP) =>
        [.. BuildRows.Values.OfType<JsonTree>().Where(row => row.GetInt("map_type") == (int)tP)];

    /// <summary>Returns how many buildings of a type the table lists.</summary>
    public static int GetUnionBuildingNumsByType(MAP_TP tP) => GetUnionBuildingCfg(tP).Count;

    public static string? GetUnionBuildingId(MAP_TP tp, int resTp) => BuildRows
        .FirstOrDefault(row =>
            row.Value is JsonTree cfg && cfg.GetInt("map_type") == (int)tp && cfg.GetInt("p_type") == resTp).Key;

    public static int GetUnionBuildingMaxHp(string id, bool isAncient) =>
        GetUnionBuildingCfgById(id)?.GetInt(isAncient ? "ancient_hp" : "build_hp", 1) ?? 1;

    public static string GetUnionBuildingName(string id) =>
        id == Flag && GlobalManager.IS_ANCIENT ? Localization.Get("flag_expedition")
        : GetUnionBuildingCfgById(id) is { } row ? Localization.Get(row.GetString("id_key")) : "";

    public static string GetUnionBuildingNameEn(string id) =>
        GetUnionBuildingCfgById(id) is { } row ? Localization.Get(row.GetString("id_key") + "_en") : "";

    /// <param name="unlock_func">The column of the condition to describe; empty for all conditions.</param>
    public static string GetUnionBuildingUnlockTips(string id, string unlock_func = "")
    {
        if (GetUnionBuildingCfgById(id) is not { } row)
            return "";
        if (unlock_func == "")
            return string.Join('\n',
                s_unlockConditions.Where(condition => condition != "need_build" || row.GetString(condition) != "")
                .Select(condition => GetUnionBuildingUnlockTips(id, condition)).Where(static line => line != ""));
        var line = Array.IndexOf(s_unlockConditions, unlock_func) + 1;
        return line == 0 || (unlock_func == "flags_num" && row.GetInt(unlock_func) < 1) ? ""
            : UnionTexts.Format(row.GetString($"funtion_{line}"), UnionTexts.FormatAmount(row, unlock_func));
    }

    /// <summary>Requests the alliance's buildings. The reply is stored only if there is a callback.</summary>
    public void RequestUnionBuildingData(UIEventCallback? cb, bool showLoading = true) => Request(
        "GroupAction.groupBuildView", [], cb,
        cb is null ? null : reply => Store.SetSubJsonTree("groupBuildView", reply, fireEvent: false),
        showLoading);

    public void ReloadBuildings() => NextFrameOnce(nameof(ReloadBuildings), _ =>
    {
        if (GlobalManager.IS_NEW_MAP && isJoinUnion)
            RequestUnionBuildingData(_ => Object.FireEvent(BuildingsChanged, JsonTree.Empty), showLoading: false);
    });

    public JsonTree GetUnionBuildingData() => Store.GetSubJsonTree("groupBuildView") ?? [];

    /// <summary>Whether the player's castle stands on land of his alliance.</summary>
    public bool IsInUnionArea() => Store.GetInt("groupBuildView.inArea") == 1;

    public List<JsonTree> GetUnionBuildingByType(MAP_TP type) => type switch
    {
        MAP_TP.GUILD_BASE or MAP_TP.GUILD_FLAG =>
            GetExistingBuildings("flag").FindAll(entry => entry.GetInt("mapTp") == (int)type),
        MAP_TP.RES => GetExistingBuildings("resources"),
        MAP_TP.GUIDE_RES => GetExistingBuildings("groupOre"),
        _ => [],
    };

    /// <param name="onlyNormal">Whether to leave out flags that are still under construction.</param>
    public int GetUnionFlagNums(bool onlyNormal = false) => Math.Max(
        0, Store.GetInt("groupBuildView.totalFlag")
            - (onlyNormal ? GetUnionBuildingByType(MAP_TP.GUILD_FLAG).Count(IsUnderConstruction) : 0));

    public int GetCanBuildUnionFlagMaxNums() =>
        (ConfigManager.GetConfig("kelda_rule")?.GetInt("flag_limit") ?? 0) + Store.GetInt("update_buff.10_flag_num");

    /// <summary>Returns the number of buildings that are under construction.</summary>
    public int GetUnionBuildingNum() =>
        GetExistingBuildings("flag").Concat(GetExistingBuildings("resources")).Count(IsUnderConstruction);

    /// <summary>
    /// Returns the number of forts and flags that need attention, for example because they burn or are damaged.
    /// </summary>
    public int GetUnionBuildTips() => GetExistingBuildings("flag").Count(static entry => entry.GetInt("isActivity") == 1
        || (FlagState)entry.GetInt(
            "status") is FlagState.FLAG_STATE_FIRE or FlagState.FLAG_STATE_DAMAGE or FlagState.FLAG_STATE_INVALID);

    public bool FortressOneCanBuild() =>
        IsUnlockUnionBuilding(FirstFort) && GetUnionBuildingByType(MAP_TP.GUILD_BASE).Count == 0;

    /// <param name="needTip">Whether to show a message for each condition that isn't met.</param>
    public bool IsUnlockUnionBuilding(string id, bool needTip = false)
    {
        if (GetUnionBuildingCfgById(id) is not { } row)
            return true;
        var forts = GetUnionBuildingByType(MAP_TP.GUILD_BASE).Count(static fort => !IsUnderConstruction(fort));
        var isMet =
            CheckCondition("need_member", Store.GetInt("group.member")) & CheckCondition("clan_power",
                Store.GetInt64("group.g_sword"))
                & CheckCondition("need_build", forts) & CheckCondition("flags_num", GetUnionFlagNums());
        return isMet && IsAvailableInRealm(row);

        bool CheckCondition(string condition, long amount)
        {
            var isEnough = amount >= row.GetDouble(condition);
            if (!isEnough && needTip)
                ShowMessage(GetUnionBuildingUnlockTips(id, condition));
            return isEnough;
        }
    }

    /// <summary>
    /// Returns 1 if the building can be built, 2 if it is a resource centre and the alliance already has one, otherwise
    /// 0.
    /// </summary>
    public int CheckUnionBuildingCanBuild(string id) =>
        GetUnionBuildingCfgById(id) is not { } row || !IsUnlockUnionBuilding(id) ? 0
        : (MAP_TP)row.GetInt("map_type") switch
        {
            MAP_TP.GUILD_FLAG => 1,
            MAP_TP.RES => GetExistingBuildings("resources").Count > 0 ? 2 : 1,
            var type => GetUnionBuildingByType(type).Exists(entry => entry.GetString("id") == id) ? 0 : 1,
        };

    /// <summary>
    /// Returns an entry for each available building of a type: its table row, and the existing building or whether it
    /// can be built.
    /// </summary>
    public List<JsonTree> GetUnionBuildingBaseData(MAP_TP tP)
    {
        var list =
            GetUnionBuildingCfg(tP).Where(IsAvailableInRealm).Select(row => CreateBuildingEntry(row, tP)).ToList();
        foreach (var built in list.Where(static descriptor => descriptor.ContainsKey("server_data")))
            built["builded"] = 1;
        return tP == MAP_TP.GUILD_FLAG ? list.FindAll(static descriptor => descriptor.ContainsKey("builded")) : list;
    }

    /// <summary>Returns an entry for building a new flag, followed by the existing flags, newest first.</summary>
    public List<JsonTree> GetUnionBuildingFlagData(MAP_TP tP)
    {
        var row = GetUnionBuildingCfg(tP).FirstOrDefault() ?? [];
        var flags = GetUnionBuildingByType(tP).Where(static entry => entry.GetString("buildId") == Flag)
            .OrderByDescending(static entry => entry.GetInt("alterTime"));
        return [CreateUnbuiltEntry(Flag, row),
            .. flags.Select(entry => JsonTree.Create("server_data", entry, "cfg_data", row))];
    }

    public List<JsonTree> GetUnionBuildingResCenterData() =>
        GetUnionBuildingCfg(MAP_TP.RES).ConvertAll(row => CreateBuildingEntry(row, MAP_TP.RES));

    public List<JsonTree> GetUnionResOreData() =>
        GetExistingBuildings("groupOre").ConvertAll(static entry => JsonTree.Create("server_data", entry));

    /// <summary>Returns the alliance resources that a building costs, or null for an unknown building.</summary>
    public JsonTree? getUnionBuildingRes(string id)
    {
        if (GetUnionBuildingCfgById(id) is not { } row)
        {
            Log.Error("error getUnionBuildingRes " + id);
            return null;
        }
        var cost = row.GetSubJsonTree("need_ures")?.Clone() ?? [];
        if (Object.GetWorldController().GetCurAncientActivityState() == CAAS.IN_ANCIENT)
            cost.Merge(row.GetSubJsonTree("ancient_need_ures") ?? JsonTree.Empty);
        var saving = Store.GetFloat("update_buff.10_u_build_res");
        var discount = row.GetInt("map_type") == (int)MAP_TP.GUILD_FLAG ? GetFlagNumDiscount() : 0;
        foreach (var key in cost.GetKeys())
            cost[key] = BuildingRule.AllianceCost(cost.GetInt64(key), saving, discount);
        return cost;
    }

    /// <summary>Returns the discount on the cost of the next flag.</summary>
    public float GetFlagNumDiscount()
    {
        var nextFlagNumber = GetUnionFlagNums() + 1;
        return ConfigManager.GetConfig("union_flag_discount")?.Values.OfType<JsonTree>()
            .FirstOrDefault(row => row.GetInt("min") <= nextFlagNumber && nextFlagNumber <= row.GetInt("max"))
            ?.GetFloat("res_discount") ?? 0;
    }

    private static bool IsUnderConstruction(JsonTree entry) =>
        entry.GetInt("status") == (int)FlagState.FLAG_STATE_BUILDING;

    private static bool IsAvailableInRealm(JsonTree row) =>
        row.GetInt("ancient_build") switch { 1 => GlobalManager.SELF_IN_ANCIENT, 2 => !GlobalManager.SELF_IN_ANCIENT,
        _ => true };

    private List<JsonTree> GetExistingBuildings(string list) => Store.GetSubJsonTreeList("groupBuildView." + list);

    private JsonTree CreateBuildingEntry(JsonTree row, MAP_TP type) =>
        GetUnionBuildingByType(type).Find(entry => entry.GetString("buildId") == row.GetString("id")) is { } existing
            ? JsonTree.Create("server_data", existing, "cfg_data", row)
            : CreateUnbuiltEntry(row.GetString("id"), row);

    private JsonTree CreateUnbuiltEntry(string id, JsonTree row) =>
        JsonTree.Create("isUnlock", IsUnlockUnionBuilding(id), "isBuildTag", CheckUnionBuildingCanBuild(id) == 1,
            "cfg_data", row);
}
