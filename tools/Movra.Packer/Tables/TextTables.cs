using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Movra.Packer.Tables;

/// <summary>
/// The game's texts: files of <c>"key": ["English", "Chinese"]</c>, in the order of languages.json, become a table a
/// language. Keys can hold ranges as in tables; texts that share one stand in an object below it.
/// </summary>
public static partial class TextTables
{
    public static IReadOnlyDictionary<string, JsonObject> Read(IReadOnlyList<string> languages,
        IEnumerable<string> files)
    {
        var tables = languages.ToDictionary(l => l, _ => new JsonObject());
        var faults = new List<ContentException>();
        foreach (var file in files)
        {
            var source = SourceJson.Read(file);
            foreach (var (key, value) in Texts(TableExpander.Expand(source)))
            {
                if (value is not JsonArray texts || texts.Count != languages.Count
                    || texts.Any(t => t is not JsonValue v || !v.TryGetValue<string>(out _)))
                    faults.Add(source.Fault(key,
                        $"the text \"{key}\" needs one text for each of {string.Join(", ", languages)}"));
                else if (texts.Select(text => Values($"{text}")).Distinct().Count() > 1)
                    faults.Add(source.Fault(key,
                        $"the text \"{key}\" takes other values in one language than in another"));
                else if (!tables[languages[0]].TryAdd(key, texts[0]!.DeepClone()))
                    faults.Add(source.Fault(key, $"there are two texts \"{key}\""));
                else
                    for (var i = 1; i < languages.Count; i++)
                        tables[languages[i]][key] = texts[i]!.DeepClone();
            }
        }

        return faults.Count == 0 ? tables : throw new AggregateException(faults);
    }

    /// <summary>Which values a text shows.</summary>
    private static string Values(string text) => string.Join(' ', Placeholders().Matches(text)
        .Select(static found => found.Groups[1].Value).Distinct().Order(StringComparer.Ordinal));

    [GeneratedRegex(@"\{(\d+)")]
    private static partial Regex Placeholders();

    private static IEnumerable<KeyValuePair<string, JsonNode?>> Texts(JsonObject tree) =>
        tree.SelectMany(member => member.Value is JsonObject group ? Texts(group) : [member]);
}
