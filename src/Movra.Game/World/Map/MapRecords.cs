namespace Movra.Game;

/// <summary>Extension methods that read the map's tables and records.</summary>
internal static class MapRecords
{
    public static IEnumerable<(string Id, JsonTree Row)> Rows(this JsonTree? table) =>
        (table ?? JsonTree.Empty).Where(entry => entry.Value is JsonTree)
            .Select(entry => (entry.Key, (JsonTree)entry.Value!));

    public static (int K, int X, int Y) GetPosition(this JsonTree record) =>
        (record.GetInt("k"), record.GetInt("x"), record.GetInt("y"));

    public static MAP_TP CellType(this JsonTree record) => (MAP_TP)record.GetInt("tp");

    /// <summary>The id of the object on a cell; -1 if the id isn't a number, as for lairs.</summary>
    public static int IdNumber(this JsonTree record) => int.TryParse(record.GetString("info.id"), out var id) ? id : -1;

    public static JsonTree CreatePosition(int k, int x, int y) => JsonTree.Create("k", k, "x", x, "y", y);
}
