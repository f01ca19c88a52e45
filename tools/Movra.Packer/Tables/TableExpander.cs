using System.Globalization;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Movra.Packer.Tables;

/// <summary>
/// Expands the short forms of a table. A key such as "{1..40}", "SPD{1..5}" or "{B12,B13}" stands for one row for each
/// number or name. Texts that begin with "=" are formulas, in which <c>n</c> is the row's number, or its position in
/// the list of names. Other texts can contain "{n}" and "{id}", the row's key. With "{m=1..3}", the number is called
/// <c>m</c> instead of <c>n</c>, so that a key can contain several ranges. The members of "$let" are formulas whose
/// results other formulas can use by name. When a key appears again, its members are added to the earlier row and
/// replace those of the same name, so that a single level can differ.
/// </summary>
public sealed partial class TableExpander
{
    private readonly SourceJson _source;
    private readonly Formula _formula;

    private TableExpander(SourceJson source)
    {
        _source = source;
        _formula = new Formula(source);
    }

    public static JsonObject Expand(SourceJson source) =>
        new TableExpander(source).ExpandObject(source.Root, new Dictionary<string, object>());

    /// <summary>
    /// Merges the files of one table. They may add to each other's rows, but not contradict each other.
    /// </summary>
    public static JsonObject Merge(IEnumerable<SourceJson> sources)
    {
        var table = new JsonObject();
        foreach (var source in sources)
            AddMembers(table, Expand(source), source, "");
        return table;
    }

    private static void AddMembers(JsonObject table, JsonObject additions, SourceJson source, string path)
    {
        var members = additions.ToList();
        additions.Clear();
        foreach (var (key, value) in members)
        {
            if (table[key] is not { } existing)
                table[key] = value;
            else if (existing is JsonObject row && value is JsonObject addition)
                AddMembers(row, addition, source, $"{path}{key}.");
            else if (!JsonNode.DeepEquals(existing, value))
                throw source.CreateErrorNear(path.Length > 0 ? path.Split('.')[0] : key,
                    $"\"{path}{key}\" is {existing} in another file of this table");
        }
    }

    private JsonObject ExpandObject(JsonObject source, IReadOnlyDictionary<string, object> values)
    {
        var result = new JsonObject();
        foreach (var (key, value) in source)
        {
            if (key == "$let")
            {
                values = AddLetValues(value, values);
                continue;
            }

            foreach (var (id, innerValues) in ExpandKey(key, values))
                MergeMember(result, FillPlaceholders(id, innerValues), ExpandValue(value, innerValues));
        }

        return result;
    }

    private static IEnumerable<(string Id, IReadOnlyDictionary<string, object> Values)> ExpandKey(
        string key, IReadOnlyDictionary<string, object> values)
    {
        var range = RangeRegex().Match(key);
        if (!range.Success)
        {
            yield return (key, values);
            yield break;
        }

        var name = range.Groups["name"] is { Success: true } given ? given.Value : "n";
        var position = 0;
        foreach (var item in ItemsOfRange(range.Groups["items"].Value))
        {
            position++;
            var id = key[..range.Index] + item + key[(range.Index + range.Length)..];
            var innerValues = new Dictionary<string, object>(values)
            {
                [name] = int.TryParse(item, CultureInfo.InvariantCulture, out var number) ? number : position,
                ["id"] = FillPlaceholders(id, values),
            };
            foreach (var row in ExpandKey(id, innerValues))
                yield return row;
        }
    }

    private Dictionary<string, object> AddLetValues(JsonNode? value, IReadOnlyDictionary<string, object> values)
    {
        var newValues = new Dictionary<string, object>(values);
        foreach (var (name, formula) in value as JsonObject
            ?? throw _source.CreateErrorNear("$let", "$let takes an object of formulas"))
            if (ExpandValue(formula, newValues) is JsonValue result)
                newValues[name] = result.TryGetValue<double>(out var number) ? number
                    : result.TryGetValue<long>(out var whole) ? whole
                    : result.ToString();
        return newValues;
    }

    private JsonNode? ExpandValue(JsonNode? value, IReadOnlyDictionary<string, object> values) => value switch
    {
        JsonObject o => ExpandObject(o, values),
        JsonArray a => new JsonArray([.. a.Select(x => ExpandValue(x, values))]),
        JsonValue v when v.TryGetValue<string>(out var text) =>
            text.StartsWith('=') ? _formula.Evaluate(text[1..], values) : FillPlaceholders(text, values),
        _ => value?.DeepClone(),
    };

    private static void MergeMember(JsonObject table, string key, JsonNode? value)
    {
        if (value is JsonObject additions && table[key] is JsonObject existing)
            foreach (var (name, member) in additions.ToList())
            {
                additions.Remove(name);
                MergeMember(existing, name, member);
            }
        else if (value != null)
            table[key] = value;
        else
            table.Remove(key);
    }

    private static string FillPlaceholders(string text, IReadOnlyDictionary<string, object> values)
    {
        if (values.Count > 0 && text.Contains('{'))
            foreach (var (name, value) in values)
                text = text.Replace("{" + name + "}", Convert.ToString(value, CultureInfo.InvariantCulture),
                    StringComparison.Ordinal);
        return text;
    }

    private static IEnumerable<string> ItemsOfRange(string text)
    {
        var bounds = text.Split("..");
        if (bounds.Length != 2)
            return text.Split(',', StringSplitOptions.TrimEntries);
        var first = int.Parse(bounds[0], CultureInfo.InvariantCulture);
        return Enumerable.Range(first, int.Parse(bounds[1], CultureInfo.InvariantCulture) - first + 1)
            .Select(n => n.ToString(CultureInfo.InvariantCulture));
    }

    [GeneratedRegex(@"\{((?<name>\w+)=)?(?<items>\d+\.\.\d+|[^{}=]+,[^{}=]+)\}")]
    private static partial Regex RangeRegex();
}
