using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>What the tables say about a piece of a hero's equipment, which is its "id" and the "exp" in it.</summary>
internal static class Piece
{
    /// <summary>
    /// The row of the level that its experience has reached, or of a medal, which has no levels; null for no piece.
    /// </summary>
    public static JsonNode? RowOf(GameTables tables, JsonNode? piece) =>
        Steps(tables, piece).LastOrDefault(step => step.End <= piece.Long("exp")).Row
        ?? tables["item"][piece.Text("id")];

    /// <summary>Its levels, each with the experience at which the way to it begins and ends.</summary>
    public static IEnumerable<(JsonNode? Row, long Start, long End)> Steps(GameTables tables, JsonNode? piece)
    {
        var total = 0L;
        foreach (var (_, row) in tables["hero_eq"][piece.Text("id")].Members())
            yield return (row, total, total += row.Long("cost_exp"));
    }
}
