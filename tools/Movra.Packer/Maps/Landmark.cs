using System.Text.Json.Nodes;
using Movra.Game;

namespace Movra.Packer.Maps;

/// <summary>A wonder or checkpoint, around which the land is shaped.</summary>
public sealed record Landmark(string Id, WonderType Type, int X, int Y, int Size, int[] Belong)
{
    public bool IsCheckPoint => Type == WonderType.CheckPoint;

    /// <param name="createMissingColumnError">Creates the exception for a missing column from the row's key and the
    /// column's name.</param>
    public static List<Landmark> Read(JsonObject table, Func<string, string, Exception> createMissingColumnError)
    {
        return [.. table.Select(row => new Landmark(
            row.Key, (WonderType)Number(row, "type"), Number(row, "pos", "x"), Number(row, "pos", "y"),
            Number(row, "size"), [.. row.Value!["belong"]?.AsArray().Select(island => (int)island!) ?? []]))];

        int Number(KeyValuePair<string, JsonNode?> row, params string[] path) =>
            (int)(path.Aggregate(row.Value, static (node, name) => node?[name])
                ?? throw createMissingColumnError(row.Key, string.Join('.', path)));
    }
}
