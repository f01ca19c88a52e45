using System.Text.Json.Nodes;
using Movra.Packer.Tables;

namespace Movra.Packer.Checks;

/// <summary>Finds rows whose picture doesn't exist.</summary>
internal static class TableChecker
{
    private static readonly HashSet<string> s_columns = ["icon", "iconName", "head"];

    public static IReadOnlyList<ContentFault> Check(string source, string packed, IReadOnlySet<string> sprites)
    {
        if (!File.Exists(packed))
            return [];
        var missing = new SortedSet<string>(StringComparer.Ordinal);
        Collect(JsonNode.Parse(File.ReadAllBytes(packed)), sprites, missing);
        if (missing.Count == 0)
            return [];
        var file = SourceJson.Read(source);
        return [.. missing.Select(name => file.Fault(name, $"there is no sprite \"{name}\""))];
    }

    private static void Collect(JsonNode? node, IReadOnlySet<string> sprites, SortedSet<string> missing)
    {
        if (node is not JsonObject row)
            return;
        foreach (var (key, value) in row)
            if (value is JsonValue v && s_columns.Contains(key) && v.TryGetValue<string>(out var name))
            {
                if (name.Length > 0 && !sprites.Contains(name))
                    missing.Add(name);
            }
            else
                Collect(value, sprites, missing);
    }
}
