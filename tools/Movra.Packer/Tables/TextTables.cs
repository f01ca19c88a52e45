using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Movra.Packer.Tables;

/// <summary>
/// Reads the game's texts and creates a table for each language. A text is written as <c>"key": ["English",
/// "Chinese"]</c>, in the order of languages.json. Keys can contain ranges as in tables, and an object can group texts
/// that share a range.
/// </summary>
public static partial class TextTables
{
    public static IReadOnlyDictionary<string, JsonObject> Read(IReadOnlyList<string> languages,
        IEnumerable<string> files)
    {
        var tables = languages.ToDictionary(l => l, _ => new JsonObject());
        var errors = new List<ContentException>();
        foreach (var file in files)
        {
            var source = SourceJson.Read(file);
            foreach (var (key, value) in Flatten(TableExpander.Expand(source)))
            {
                if (value is not JsonArray texts || texts.Count != languages.Count
                    || texts.Any(t => t is not JsonValue v || !v.TryGetValue<string>(out _)))
                    errors.Add(source.CreateErrorNear(key,
                        $"the text \"{key}\" needs one text for each of {string.Join(", ", languages)}"));
                else if (texts.Select(text => PlaceholderNumbers($"{text}")).Distinct().Count() > 1)
                    errors.Add(source.CreateErrorNear(key,
                        $"the text \"{key}\" has different placeholders in different languages"));
                else if (!tables[languages[0]].TryAdd(key, texts[0]!.DeepClone()))
                    errors.Add(source.CreateErrorNear(key, $"there are two texts \"{key}\""));
                else
                    for (var i = 1; i < languages.Count; i++)
                        tables[languages[i]][key] = texts[i]!.DeepClone();
            }
        }

        return errors.Count == 0 ? tables : throw new AggregateException(errors);
    }

    /// <summary>Returns the numbers of the placeholders in a text: "0 2" for "{0} of {2}".</summary>
    private static string PlaceholderNumbers(string text) => string.Join(' ', PlaceholderRegex().Matches(text)
        .Select(static match => match.Groups[1].Value).Distinct().Order(StringComparer.Ordinal));

    [GeneratedRegex(@"\{(\d+)")]
    private static partial Regex PlaceholderRegex();

    private static IEnumerable<KeyValuePair<string, JsonNode?>> Flatten(JsonObject tree) =>
        tree.SelectMany(member => member.Value is JsonObject group ? Flatten(group) : [member]);
}
