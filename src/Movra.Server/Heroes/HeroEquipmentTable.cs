using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Looks up the table rows for a piece of hero equipment, whose record has its "id" and experience ("exp").
/// </summary>
internal static class HeroEquipmentTable
{
    /// <summary>
    /// Returns the row of the level that a piece has reached. For a medal, which has no levels, returns the item's row;
    /// for null, returns null.
    /// </summary>
    public static JsonNode? RowOf(GameTables tables, JsonNode? piece) =>
        Levels(tables, piece).LastOrDefault(level => level.End <= piece.Long("exp")).Row
        ?? tables["item"][piece.Text("id")];

    /// <summary>
    /// Returns the levels of a piece, each with the total experience at which the progress towards it starts and ends.
    /// </summary>
    public static IEnumerable<(JsonNode? Row, long Start, long End)> Levels(GameTables tables, JsonNode? piece)
    {
        var total = 0L;
        foreach (var (_, row) in tables["hero_eq"][piece.Text("id")].Members())
            yield return (row, total, total += row.Long("cost_exp"));
    }
}
