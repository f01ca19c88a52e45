using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Calculates a kingdom's natural resources, monsters and lairs from the world's seed, their position and the table
/// "wilds".
/// </summary>
internal sealed class Wilds(Transaction tx, int kingdom)
{
    private const int ShareTotal = 1000;

    private readonly Terrain _terrain = tx.Cells.TerrainOf(kingdom);
    private readonly int _seed = tx.Seed;

    private readonly (JsonNode? Row, int Share)[] _kinds =
        [.. tx.Tables["wilds"].Select(row => (row.Value, row.Value.Int("share")))];

    public IEnumerable<Cell> In(Area area)
    {
        // Clips the area to the map, because a request may contain any coordinates.
        for (var y = Math.Max(0, area.Bottom); y <= Math.Min(area.Top, Terrain.Height - 1); y++)
            for (var x = Math.Max(0, area.Left); x <= Math.Min(area.Right, Terrain.Width - 1); x++)
                if (At(x, y) is { } cell)
                    yield return cell;
    }

    public Cell? At(int x, int y)
    {
        if (!_terrain.IsMeadow(x, y))
            return null;
        var hash = RandomExtensions.Hash(_seed, kingdom, x, y);
        var roll = hash % ShareTotal;
        foreach (var (row, share) in _kinds)
        {
            if ((roll -= share) >= 0)
                continue;
            var (types, levels) = (row!["types"]!.AsArray(), row["levels"]![Terrain.Ring(x, y) - 1]!.AsArray());
            var data = new JsonObject { ["type"] = Pick(types, hash >> 16), ["lv"] = Pick(levels, hash >> 32) };
            return new Cell(new Place(kingdom, x, y), Enum.Parse<CellKind>(row.Text("kind")), data);
        }
        return null;

        static int Pick(JsonArray choices, long hash) => (int)choices[(int)(hash % choices.Count)]!;
    }
}
