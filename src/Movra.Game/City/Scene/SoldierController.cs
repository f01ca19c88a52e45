namespace Movra.Game;

/// <summary>Finds the type of building in which a type of soldier is trained.</summary>
public class SoldierController : XActorBehaviour
{
    private Dictionary<string, string>? m_soliderIDBuildingIDMap;

    /// <summary>Returns the first type of building that trains this type of soldier, or an empty string.</summary>
    public string GetBuildingIDBySoldierID(string soldierID) =>
        (m_soliderIDBuildingIDMap ??= InitSoldierBuildingMap()).GetValueOrDefault(soldierID, "");

    private static Dictionary<string, string> InitSoldierBuildingMap()
    {
        var map = new Dictionary<string, string>();
        foreach (var (type, levels) in ConfigManager.GetConfig("building") ?? JsonTree.Empty)
            foreach (var row in (levels as JsonTree)?.Values.OfType<JsonTree>() ?? [])
                foreach (var soldier in row.GetStringList("effect.soldier_id"))
                    map.TryAdd(soldier, type);
        return map;
    }
}
