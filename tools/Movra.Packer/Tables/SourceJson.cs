using System.Text.Json;
using System.Text.Json.Nodes;

namespace Movra.Packer.Tables;

/// <summary>
/// A JSON file that is written by hand: comments and trailing commas are allowed, and mistakes are reported with their
/// line.
/// </summary>
public sealed class SourceJson
{
    private readonly string _text;

    private SourceJson(string file, string text, JsonObject root)
    {
        File = file;
        _text = text;
        Root = root;
    }

    public string File { get; }

    public JsonObject Root { get; }

    public static SourceJson Read(string file)
    {
        var text = System.IO.File.ReadAllText(file);
        try
        {
            var root = JsonNode.Parse(text, new JsonNodeOptions(), JsonOptions.Relaxed) as JsonObject
                ?? throw new ContentException(file, 1, "the file must contain a JSON object");
            // Accesses every object once, because a duplicate name in an object only causes an error when the object is
            // first used.
            foreach (var node in Descend(root))
                _ = (node as JsonObject)?.Count;
            return new SourceJson(file, text, root);
        }
        catch (JsonException e)
        {
            throw new ContentException(file, (int)(e.LineNumber ?? 0) + 1, e.Message);
        }
        catch (ArgumentException e)
        {
            throw new ContentException(file, 1, e.Message);
        }
    }

    public bool Contains(string text) => Find(text) >= 0;

    /// <summary>
    /// Creates the exception for a mistake. It points to the line in which the given text first appears.
    /// </summary>
    public ContentException CreateErrorNear(string text, string message)
    {
        var index = Find(text);
        return new ContentException(File, index < 0 ? 1 : _text.AsSpan(0, index).Count('\n') + 1, message);
    }

    private int Find(string text) =>
        _text.IndexOf(JsonSerializer.Serialize(text, JsonOptions.Compact), StringComparison.Ordinal);

    private static IEnumerable<JsonNode?> Descend(JsonNode? node) => node switch
    {
        JsonObject o => o.SelectMany(m => Descend(m.Value)).Prepend(o),
        JsonArray a => a.SelectMany(Descend),
        _ => [],
    };
}
