namespace Movra.Game;

// Table names: the same name can refer to different tables, depending on the world map and the player's war zone.
public partial class ConfigManager
{
    private static readonly string[] newCfgName = ["kelda_wonder_coordinate", "kelda_kingdom_title"];
    private static readonly string[] oldCfgName = ["kelda_buff_type"];
    private static readonly string[] cfgName58 = ["map_coordinate", "kelda_wonder_coordinate_new"];

    private static Dictionary<string, JsonTree>? warZoneDic;

    /// <summary>
    /// Returns the name of the table to load. It can depend on the world map and the player's war zone.
    /// </summary>
    public static string GetScriptName(string scriptName)
    {
        if ((warZoneDic ?? ReadWarZones()).TryGetValue(scriptName, out var zoneTables)
            && GetZoneTableName(scriptName, zoneTables) is { } zoneTable)
            return zoneTable;
        if (scriptName == "task_daily")
            return GlobalManager.IS_NEW_MAP ? scriptName : "task_daily1";
        if (GlobalManager.IS_NEW_MAP && newCfgName.Contains(scriptName))
            scriptName += "_new";
        else if (!GlobalManager.IS_NEW_MAP && oldCfgName.Contains(scriptName))
            scriptName += "_old";
        if (GlobalManager.MAP_ID == 2 && cfgName58.Contains(scriptName))
            scriptName += "_58";
        return scriptName;
    }

    private static Dictionary<string, JsonTree> ReadWarZones()
    {
        // Sets the field before reading the table, because GetConfig calls GetScriptName, which would otherwise call
        // this method again.
        var zones = warZoneDic = [];
        foreach (var (_, value) in GetConfig("war_zone") ?? JsonTree.Empty)
        {
            if (value is not JsonTree row)
                continue;
            var name = row.GetString("war1");
            if (name == "")
                ReportError("table<war_zone> have null elements");
            else if (!zones.TryAdd(name, row))
                ReportError($"table<war_zone> have multiple identical elements:{name}");
        }
        return zones;
    }

    private static string? GetZoneTableName(string scriptName, JsonTree tablesByZone)
    {
        var store = GlobalManager.main_actor != null ? GlobalManager.main_actor.GetComponent<PropController>() : null;
        if (store is null)
        {
            ReportError("PropController is null");
            return null;
        }
        var zone = store.GetInt("cross_zone", -1);
        if (zone == -1)
        {
            ReportError("cross_zone is null");
            return null;
        }
        var tableName = tablesByZone.GetString($"war{zone}");
        if (tableName != "")
            return tableName;
        ReportError($"cross_zone:{scriptName} - war{zone} is null");
        return null;
    }

    private static void ReportError(string message) => GlobalManager.LogException(new InvalidDataException(message));
}
