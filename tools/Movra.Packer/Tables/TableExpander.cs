using System.Globalization;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Movra.Packer.Tables;

/// <summary>
/// Writes a table out in full. A key such as "{1..40}" or "SPD{1..5}" or "{B12,B13}" stands for a row each, in which
/// texts that begin with "=" are formulas of <c>n</c> (the number, or the place in the list) and "{n}" and "{id}" are
/// filled in; "{m=1..3}" names the number otherwise, and a key can hold several. Members of "$let" are formulas that
/// the others may use. Later rows add to earlier ones of the same key, so single levels can differ.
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
        new TableExpander(source).Object(source.Root, new Dictionary<string, object>());

    /// <summary>
    /// One table from several files, which may add to each other's rows but not disagree about a value.
    /// </summary>
    public static JsonObject Merge(IEnumerable<SourceJson> sources)
    {
        var table = new JsonObject();
        foreach (var source in sources)
            Add(table, Expand(source), source, "");
        return table;
    }

    private static void Add(JsonObject table, JsonObject more, SourceJson source, string path)
    {
        var members = more.ToList();
        more.Clear();
        foreach (var (key, value) in members)
        {
            if (table[key] is not { } there)
                table[key] = value;
            else if (there is JsonObject row && value is JsonObject addition)
                Add(row, addition, source, $"{path}{key}.");
            else if (!JsonNode.DeepEquals(there, value))
                throw source.Fault(path.Length > 0 ? path.Split('.')[0] : key,
                    $"\"{path}{key}\" is {there} in another file of this table");
        }
    }

    private JsonObject Object(JsonObject from, IReadOnlyDictionary<string, object> values)
    {
        var result = new JsonObject();
        foreach (var (key, value) in from)
        {
            if (key == "$let")
            {
                values = Let(value, values);
                continue;
            }

            foreach (var (id, inner) in Rows(key, values))
                Put(result, Fill(id, inner), Value(value, inner));
        }

        return result;
    }

    private static IEnumerable<(string Id, IReadOnlyDictionary<string, object> Values)> Rows(
        string key, IReadOnlyDictionary<string, object> values)
    {
        var range = Range().Match(key);
        if (!range.Success)
        {
            yield return (key, values);
            yield break;
        }

        var name = range.Groups["name"] is { Success: true } given ? given.Value : "n";
        var place = 0;
        foreach (var item in Items(range.Groups["items"].Value))
        {
            place++;
            var id = key[..range.Index] + item + key[(range.Index + range.Length)..];
            var inner = new Dictionary<string, object>(values)
            {
                [name] = int.TryParse(item, CultureInfo.InvariantCulture, out var number) ? number : place,
                ["id"] = Fill(id, values),
            };
            foreach (var row in Rows(id, inner))
                yield return row;
        }
    }

    private Dictionary<string, object> Let(JsonNode? value, IReadOnlyDictionary<string, object> values)
    {
        var more = new Dictionary<string, object>(values);
        foreach (var (name, formula) in value as JsonObject
            ?? throw _source.Fault("$let", "$let takes an object of formulas"))
            if (Value(formula, more) is JsonValue result)
                more[name] = result.TryGetValue<double>(out var number) ? number
                    : result.TryGetValue<long>(out var whole) ? whole
                    : result.ToString();
        return more;
    }

    private JsonNode? Value(JsonNode? value, IReadOnlyDictionary<string, object> values) => value switch
    {
        JsonObject o => Object(o, values),
        JsonArray a => new JsonArray([.. a.Select(x => Value(x, values))]),
        JsonValue v when v.TryGetValue<string>(out var text) =>
            text.StartsWith('=') ? _formula.Evaluate(text[1..], values) : Fill(text, values),
        _ => value?.DeepClone(),
    };

    private static void Put(JsonObject table, string key, JsonNode? value)
    {
        if (value is JsonObject more && table[key] is JsonObject there)
            foreach (var (name, member) in more.ToList())
            {
                more.Remove(name);
                Put(there, name, member);
            }
        else if (value != null)
            table[key] = value;
        else
            table.Remove(key);
    }

    private static string Fill(string text, IReadOnlyDictionary<string, object> values)
    {
        if (values.Count > 0 && text.Contains('{'))
            foreach (var (name, value) in values)
                text = text.Replace("{" + name + "}", Convert.ToString(value, CultureInfo.InvariantCulture),
                    StringComparison.Ordinal);
        return text;
    }

    private static IEnumerable<string> Items(string text)
    {
        var ends = text.Split("..");
        if (ends.Length != 2)
            return text.Split(',', StringSplitOptions.TrimEntries);
        var first = int.Parse(ends[0], CultureInfo.InvariantCulture);
        return Enumerable.Range(first, int.Parse(ends[1], CultureInfo.InvariantCulture) - first + 1)
            .Select(n => n.ToString(CultureInfo.InvariantCulture));
    }

    [GeneratedRegex(@"\{((?<name>\w+)=)?(?<items>\d+\.\.\d+|[^{}=]+,[^{}=]+)\}")]
    private static partial Regex Range();
}
