using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Reads and writes JSON by dotted paths. A missing value is read as 0, an empty text or null.</summary>
internal static class JsonTrees
{
    /// <summary>
    /// Options for JSON that comes from outside. With the default options, an object with a duplicate member would only
    /// throw later, when it is accessed.
    /// </summary>
    public static readonly JsonDocumentOptions Strict = new() { AllowDuplicateProperties = false };

    public static JsonNode? At(this JsonNode? node, string path)
    {
        // Avoids splitting the path if it has only one part, as most paths do.
        if (!path.Contains('.'))
            return (node as JsonObject)?[path];
        foreach (var part in path.Split('.'))
            node = node is JsonObject tree ? tree[part] : null;
        return node;
    }

    public static JsonObject? Tree(this JsonNode? node, string path) => node.At(path) as JsonObject;

    public static string Text(this JsonNode? node, string path) => node.At(path)?.ToString() ?? "";

    public static long Long(this JsonNode? node, string path) => (long)node.Double(path);

    public static int Int(this JsonNode? node, string path) => (int)node.Double(path);

    public static double Double(this JsonNode? node, string path)
    {
        var value = node.At(path) as JsonValue;
        return value?.TryGetValue(out double number) == true
            || double.TryParse(value?.ToString(), NumberStyles.Float, CultureInfo.InvariantCulture, out number)
                ? number
                : 0;
    }

    /// <summary>Returns the object at the path, and creates it if it is missing.</summary>
    public static JsonObject GetOrAdd(this JsonObject node, string path)
    {
        foreach (var part in path.Split('.'))
        {
            if (node[part] is not JsonObject child)
                node[part] = child = [];
            node = child;
        }
        return node;
    }

    public static void Set(this JsonObject node, string path, JsonNode? value)
    {
        var dot = path.LastIndexOf('.');
        (dot < 0 ? node : node.GetOrAdd(path[..dot]))[path[(dot + 1)..]] = value;
    }

    public static void Drop(this JsonObject node, string path)
    {
        var dot = path.LastIndexOf('.');
        (dot < 0 ? node : node.Tree(path[..dot]))?.Remove(path[(dot + 1)..]);
    }

    /// <summary>
    /// Copies the members of another object into this one. Objects that exist on both sides are merged, and null
    /// removes a member.
    /// </summary>
    public static void Merge(this JsonObject node, JsonObject other)
    {
        foreach (var (key, value) in other)
        {
            if (value is JsonObject tree && node[key] is JsonObject existing)
                existing.Merge(tree);
            else if (value is null)
                node.Remove(key);
            else
                node[key] = value.DeepClone();
        }
    }

    /// <summary>Returns the members of an object, or nothing for any other node.</summary>
    public static IEnumerable<KeyValuePair<string, JsonNode?>> Members(this JsonNode? node) => node as JsonObject ?? [];

    /// <summary>Returns the entries of an object that contains amounts, such as a price or a reward.</summary>
    public static IEnumerable<(string Id, long Amount)> Amounts(this JsonNode? node) =>
        node is JsonObject tree ? tree.Select(entry => (entry.Key, tree.Long(entry.Key))) : [];

    public static JsonObject ToTree(this IEnumerable<(string Id, long Amount)> amounts) =>
        new(amounts.Select(entry => KeyValuePair.Create(entry.Id, (JsonNode?)entry.Amount)));
}
