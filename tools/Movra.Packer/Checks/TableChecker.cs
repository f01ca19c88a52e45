using System.Text.Json.Nodes;
using Movra.Packer.Tables;

namespace Movra.Packer.Checks;

/// <summary>Finds table rows that name a missing sprite or text.</summary>
internal static class TableChecker
{
    private static readonly HashSet<string> s_spriteColumns = ["icon", "iconName", "head", "pic_key"];
    private static readonly HashSet<string> s_textColumns =
        ["name_key", "desc_key", "tips_key", "type_key", "describe"];

    /// <summary>
    /// The columns of the item table that hold text keys. In some other tables, "name" isn't a text key.
    /// </summary>
    private static readonly HashSet<string> s_itemTextColumns = [.. s_textColumns, "name"];

    public static IReadOnlyList<ContentException> Check(
        IReadOnlyList<string> sources, string packedFile, IReadOnlySet<string> sprites, IReadOnlySet<string> textKeys)
    {
        if (!File.Exists(packedFile))
            return [];
        var table = JsonNode.Parse(File.ReadAllBytes(packedFile));
        var textColumns = Path.GetFileNameWithoutExtension(packedFile) == "item" ? s_itemTextColumns : s_textColumns;
        var missing = FindNames(table, s_spriteColumns).Where(name => !sprites.Contains(name))
            .Select(name => (name, kind: "sprite"))
            .Concat(FindNames(table, textColumns).Where(name => !textKeys.Contains(name))
                .Select(name => (name, kind: "text")))
            .Distinct().Order().ToList();
        if (missing.Count == 0)
            return [];
        var files = sources.Select(SourceJson.Read).ToList();
        return [.. missing.Select(m =>
            (files.Find(f => f.Contains(m.name)) ?? files[0])
                .CreateErrorNear(m.name, $"there is no {m.kind} \"{m.name}\""))];
    }

    private static IEnumerable<string> FindNames(JsonNode? node, HashSet<string> columns) =>
        node is not JsonObject row ? [] : row.SelectMany(member =>
            member.Value is JsonValue value && columns.Contains(member.Key) && value.TryGetValue<string>(out var name)
                && name.Length > 0
                ? [name]
                : FindNames(member.Value, columns));
}
