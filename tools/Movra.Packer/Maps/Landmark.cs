using System.Text.Json.Nodes;
using Movra.Game;

namespace Movra.Packer.Maps;

/// <summary>A wonder or checkpoint, around which the land is shaped.</summary>
public sealed record Landmark(string Id, WonderType Type, int X, int Y, int Size, int[] Belong)
{
    public bool IsCheckPoint => Type == WonderType.CheckPoint;

    public static List<Landmark> Read(JsonObject table) =>
    [
        .. table.Select(row => new Landmark(
            row.Key, (WonderType)(int)row.Value!["type"]!, (int)row.Value["pos"]!["x"]!, (int)row.Value["pos"]!["y"]!,
            (int)row.Value["size"]!, [.. row.Value["belong"]?.AsArray().Select(island => (int)island!) ?? []])),
    ];
}
