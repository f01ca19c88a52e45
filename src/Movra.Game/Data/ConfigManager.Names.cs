namespace Movra.Game;

// One table name may stand for several tables, depending on the world map and the zone in which the player fights.
public partial class ConfigManager
{
    private static readonly string[] newCfgName = ["kelda_wonder_coordinate", "kelda_kingdom_title"];
    private static readonly string[] oldCfgName = ["kelda_buff_type"];
    private static readonly string[] cfgName58 = ["map_coordinate", "kelda_wonder_coordinate_new"];

    private static Dictionary<string, JsonTree>? warZoneDic;

    /// <summary>Returns the actual table for a table name.</summary>
    public static string GetScriptName(string scriptName)
    {
        if ((warZoneDic ?? ReadWarZones()).TryGetValue(scriptName, out var zones)
            && GetZoneTable(scriptName, zones) is { } table)
            return table;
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
        // Assigned before the table is read, because <c>GetConfig</c> also looks up the table's own name in the war
        // zones.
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

    private static string? GetZoneTable(string scriptName, JsonTree zones)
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
        var table = zones.GetString($"war{zone}");
        if (table != "")
            return table;
        ReportError($"cross_zone:{scriptName} - war{zone} is null");
        return null;
    }

    private static void ReportError(string fault) => GlobalManager.LogException(new InvalidDataException(fault));
}
