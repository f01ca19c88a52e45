using System.Text.Json;
using System.Text.RegularExpressions;

namespace Movra.Code.Tests;

/// <summary>The names in the packed content, such as those of texts, tables, sprites and screens.</summary>
internal static partial class Content
{
    private static readonly string s_packedFolder = Path.Combine(Project.Root, "artifacts/content");

    private static readonly ILookup<string, (string Name, JsonElement Root)> s_files = Directory
        .GetFiles(s_packedFolder, "*.json", SearchOption.AllDirectories)
        .Where(static file => Path.GetFileName(file) != "steps.json")
        .ToLookup(
            static file => Path.GetFileName(Path.GetDirectoryName(file))!,
            static file =>
                (Path.GetFileNameWithoutExtension(file), JsonDocument.Parse(File.ReadAllBytes(file)).RootElement));

    private static readonly List<JsonElement> s_dataRoots = [.. s_files
        .Where(static folder => folder.Key is not ("atlases" or "localization")).SelectMany(static folder => folder)
        .Select(static file => file.Root)];

    private static readonly List<(string Name, string Text)> s_templateFiles =
        [.. Directory.GetFiles(s_packedFolder, "*.xml", SearchOption.AllDirectories)
            .Select(static file => (Path.GetFileName(file), File.ReadAllText(file)))];

    private static readonly string s_templates = string.Join('\n', s_templateFiles.Select(static file => file.Text));

    public static HashSet<string> Sounds { get; } =
        [.. from file in Directory.GetFiles(s_packedFolder, "*.wav", SearchOption.AllDirectories)
            select Path.ChangeExtension(Path.GetRelativePath(Path.Combine(s_packedFolder, "builtin"), file), null)];

    public static HashSet<string> TextKeys { get; } =
        [.. s_files["localization"].SelectMany(static file => KeysOf(file.Root))];

    /// <summary>How many values each text needs for its placeholders.</summary>
    public static Dictionary<string, int> PlaceholderCounts { get; } =
        s_files["localization"].First().Root.EnumerateObject()
        .ToDictionary(static text => text.Name, static text =>
            Placeholders().Matches(text.Value.GetString()!)
                .Select(static placeholder => int.Parse(placeholder.Groups[1].Value) + 1)
                .DefaultIfEmpty().Max());

    /// <summary>The folder names, file names and extensions of all files.</summary>
    public static HashSet<string> PathParts { get; } =
        [.. Directory.GetFiles(s_packedFolder, "*", SearchOption.AllDirectories)
            .SelectMany(static file => Path.GetRelativePath(s_packedFolder, file).Split('/', '.'))];

    public static HashSet<string> Sprites { get; } =
        [.. s_files["atlases"].SelectMany(static file => KeysOf(file.Root))];

    /// <summary>The names of the tables that clients download.</summary>
    public static HashSet<string> ClientTables { get; } = [.. s_files["config"].Select(static file => file.Name)];

    /// <summary>The names of all rows and columns of each table, including tables that only the server has.</summary>
    public static Dictionary<string, HashSet<string>> Tables { get; } = s_files["config"].Concat(s_files["server"])
        .GroupBy(static file => file.Name).ToDictionary(
            static table => table.Key, static table => table.SelectMany(static file => KeysOf(file.Root)).ToHashSet());

    /// <summary>The columns of the clients' tables that contain a value or a list.</summary>
    public static HashSet<string> Columns { get; } = [.. s_files["config"].SelectMany(static file => Members(file.Root))
        .SelectMany(static row => ColumnsOf(row.Value))];

    /// <summary>
    /// All names in the tables: rows, columns and values, each with its table and the path to it. Names that differ
    /// only in their numbers have the same key.
    /// </summary>
    public static ILookup<string, (string Table, string Path, string Name)> NamesInTables { get; } =
        s_files["config"].Concat(s_files["server"])
            .SelectMany(static table =>
                NamesIn(table.Root, "").Select(found => (Table: table.Name, found.Path, found.Name)))
            .Distinct().ToLookup(static found => CodeString.MaskDigits(found.Name));

    /// <summary>The names in each table and template, and the names of all texts and sprites.</summary>
    public static IEnumerable<(string File, IEnumerable<string> Names)> NamesByFile =>
        s_files["config"].Concat(s_files["server"]).Select(static table =>
                ($"{table.Name}.json", NamesIn(table.Root, "").Select(static found => found.Name).Distinct()))
            .Concat(s_templateFiles.Select(static file =>
                (file.Name, NameIndex.SplitNames(
                    Quoted().Matches(Comment().Replace(file.Text, "")).Select(static match => match.Groups[1].Value)))))
            .Append(("texts/", TextKeys)).Append(("art/", Sprites));

    /// <summary>The words in templates: attribute names and the parts of their values.</summary>
    public static HashSet<string> TemplateWords { get; } =
        [.. Quoted().Matches(s_templates).Select(static match => match.Groups[1].Value)];

    /// <summary>The names of all rows, columns and settings.</summary>
    public static HashSet<string> Keys { get; } = [.. s_dataRoots.SelectMany(KeysOf)];

    /// <summary>
    /// The values of all tables and settings, whole and split into words, and the words in templates.
    /// </summary>
    public static HashSet<string> Values { get; } =
        [.. s_dataRoots.SelectMany(ValuesOf), .. TemplateWords];

    /// <summary>
    /// The names that objects in templates may have: the names of elements and the values of attributes.
    /// </summary>
    public static HashSet<string> Objects { get; } =
        [.. ObjectNamePattern().Matches(s_templates)
            .Select(static match => match.Groups[1].Value + match.Groups[2].Value)];

    /// <summary>The methods that templates name in the attribute "call".</summary>
    public static HashSet<string> CalledMethodNames { get; } =
        [.. CalledMethods().Matches(s_templates).Select(static match => match.Groups[1].Value)];

    /// <summary>The arguments that the screens' samples contain, each with its file.</summary>
    public static IEnumerable<(string File, string Name)> SampleArguments { get; } =
        from file in Directory.GetFiles(Path.Combine(Project.Root, "content/UI"), "*.json", SearchOption.AllDirectories)
        let sample = JsonDocument.Parse(File.ReadAllText(file),
            new() { CommentHandling = JsonCommentHandling.Skip }).RootElement
        where sample.TryGetProperty("args", out _)
        from argument in sample.GetProperty("args").EnumerateObject()
        select (Path.GetRelativePath(Project.Root, file), argument.Name);

    private static readonly Lazy<List<(string Position, string Text)>> s_lines = new(static () =>
        [.. from folder in Directory.GetDirectories(Path.Combine(Project.Root, "content"))
            let name = Path.GetFileName(folder)
            where name is not ("node_modules" or "maps")
            orderby name is not ("tables" or "texts"), name is not "UI"
            from file in Directory.GetFiles(folder, "*.*", SearchOption.AllDirectories)
            from line in File.ReadLines(file).Index()
            select ($"{Path.GetRelativePath(Project.Root, file)}:{line.Index + 1}", line.Item)]);

    /// <summary>
    /// Returns the file and line that contain a name. If the whole name isn't written anywhere, finds the longest
    /// prefix of it that is.
    /// </summary>
    public static string FindPosition(string name, string table = "")
    {
        for (var length = name.Length; length > 0; length--)
        {
            var word = new Regex($@"(?<!\w){Regex.Escape(name[..length])}{(length == name.Length ? @"(?!\w)" : "")}");
            if (s_lines.Value.Find(line => line.Position.Contains($"/{table}", StringComparison.Ordinal)
                && word.IsMatch(line.Text)).Position is { } position)
                return position;
        }
        return $"content/tables/{table}";
    }

    /// <summary>
    /// Whether one of the tables has the column. A path counts as a column if the table contains all of its segments. A
    /// table that doesn't exist is treated as if it had every column.
    /// </summary>
    public static bool HasColumn(IEnumerable<string> tables, string path) => tables.Any(table =>
        !Tables.TryGetValue(table, out var names) || names.Contains(path)
            || path.Split('.').All(segment => !segment.Any(char.IsLetter) || CodeString.IsAmong(segment, names)));

    public static bool HasScreen(string name) => File.Exists(Path.Combine(s_packedFolder, "builtin/UI", name + ".xml"));

    [GeneratedRegex("""\w="([^"<>/]+)|<(\w+)""")]
    private static partial Regex ObjectNamePattern();

    /// <summary>Matches texts for players: sentences, and single words that begin with a capital letter.</summary>
    [GeneratedRegex("""[^!-~]|^[A-Z][a-z]+$""")]
    private static partial Regex PlayerText();

    [GeneratedRegex("<!--.*?-->", RegexOptions.Singleline)]
    private static partial Regex Comment();

    [GeneratedRegex(@"\{(\d+)")]
    private static partial Regex Placeholders();

    [GeneratedRegex("""\bcall="(\w+)""")]
    private static partial Regex CalledMethods();

    [GeneratedRegex("""[="@;, ]([^"@;,\s=<>]+)""")]
    private static partial Regex Quoted();

    private static IEnumerable<JsonProperty> Members(JsonElement value) =>
        value.ValueKind == JsonValueKind.Object ? value.EnumerateObject() : Enumerable.Empty<JsonProperty>();

    private static IEnumerable<(string Path, string Name)> NamesIn(JsonElement value, string path) =>
        value.ValueKind switch
        {
            JsonValueKind.String when !PlayerText().IsMatch(value.GetString()!) =>
                NameIndex.SplitNames([value.GetString()!]).Select(name => (path, name)),
            JsonValueKind.Array => value.EnumerateArray().SelectMany(item => NamesIn(item, path)),
            _ => Members(value).SelectMany(member => NameIndex.SplitNames([member.Name]).Select(name => (path, name))
                .Concat(NamesIn(member.Value, $"{path}/{member.Name}"))),
        };

    // Returns the columns of a row that contain a value or a list. Members named by a number are rows themselves, such
    // as one for each level, so their columns are included.
    private static IEnumerable<string> ColumnsOf(JsonElement row) => Members(row).SelectMany(static column =>
        column.Value.ValueKind != JsonValueKind.Object ? column.Name.Any(char.IsLetter) ? [column.Name] : []
        : column.Name.Any(char.IsLetter) ? [] : ColumnsOf(column.Value));

    private static IEnumerable<string> KeysOf(JsonElement value) => value.ValueKind == JsonValueKind.Array
        ? value.EnumerateArray().SelectMany(KeysOf)
        : Members(value).SelectMany(static member => KeysOf(member.Value).Prepend(member.Name));

    private static IEnumerable<string> ValuesOf(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.String => value.GetString()!.Split(' ', ',', ';', '@').Append(value.GetString()!),
        JsonValueKind.Array => value.EnumerateArray().SelectMany(ValuesOf),
        _ => Members(value).SelectMany(static member => ValuesOf(member.Value)),
    };
}
