namespace Movra.Code.Tests;

/// <summary>
/// Finds misspelt names: what code or content refers to by name must exist, and content must be used.
/// </summary>
public sealed class NameTests
{
    private static readonly Source s_client = new("Movra.Game");
    private static readonly Source s_server = new("Movra.Server");
    private static readonly HashSet<string> s_sharedTexts =
        [.. Project.FindStrings("Movra.Rules"), .. Project.FindStrings("Movra.Engine"), .. Project.Schema];

    [Fact]
    public void Names_in_the_code_of_the_client_exist() =>
        Check(s_client, new NameIndex(s_client, s_server, Content.ClientTables, s_sharedTexts), "names.txt");

    [Fact]
    public void Names_in_the_code_of_the_server_exist() =>
        Check(s_server, new NameIndex(s_server, s_client, Content.Tables.Keys.ToHashSet(), s_sharedTexts),
            "server-names.txt");

    [Fact]
    public void Texts_receive_values_for_all_their_placeholders() => Expect.None(
        from use in s_client.Uses.FilledTexts.Concat(s_server.Uses.FilledTexts)
        where Content.PlaceholderCounts.TryGetValue(use.Key.Value, out var needed) && needed > use.Values
        select $"{use.Key.Position}: the text \"{use.Key.Value}\" needs more than {use.Values} values");

    [Fact]
    public void Names_in_content_exist()
    {
        var index = new NameIndex(s_client, s_server, Content.ClientTables, s_sharedTexts);
        var endings =
            s_client.NamesOf(NameKind.Value).Where(static name => name[0] == CodeString.Wildcard && name.Length > 1)
            .ToList();
        var calls =
            from method in Content.CalledMethodNames
            where !index.Exists(NameKind.Method, method)
            select $"{Content.FindPosition(method)}: no component has the callable method \"{method}\"";
        var arguments =
            from argument in Content.SampleArguments
            where !index.Exists(NameKind.Written, argument.Name)
            && !endings.Exists(end => CodeString.Matches(end, argument.Name))
            select $"{argument.File}: nothing reads \"{argument.Name}\"";
        Expect.None(calls.Concat(arguments));
    }

    [Fact]
    public void All_content_is_used()
    {
        var allowlist = new Allowlist("unread.txt");
        var texts =
            s_client.Flow.Literals.Concat(Project.FindStrings("Movra.Server")).Concat(s_sharedTexts).ToHashSet();
        var words = NameIndex.SplitNames(texts).Concat(texts).Concat(Content.Values).ToHashSet();
        var patterns =
            texts.Where(static text =>
                text.Contains(CodeString.Wildcard) && text.Count(char.IsLetter) > 1 && !text.Contains(' '))
                .Concat(texts.Where(static text => text.EndsWith('_'))
                    .Select(static text => text + CodeString.Wildcard))
                    .ToList();
        var endings = texts.Where(static text => text.Length > 1 && text[0] == '_').ToList();

        // Skips texts with the same name as a row, because code finds them by the name of the row.
        var errors = Content.TextKeys.Except(Content.Keys).Where(name => !IsVariant(name))
            .Select(static name => (Kind: "text", Name: name))
            .Concat(Content.Tables.Keys.Where(name => !IsVariant(name))
                .Select(static name => (Kind: "table", Name: name)))
            .Concat(Content.Columns.Select(static name => (Kind: "column", Name: name)))
            .Where(entry => !IsRead(entry.Name) && !allowlist.Has(entry.Kind, entry.Name))
            .Select(static entry => (entry.Kind, entry.Name,
                Position: Content.FindPosition(entry.Name, entry.Kind == "text" ? "texts/" : "tables/")))
            .Select(static entry => $"{entry.Position}: nothing reads the {entry.Kind} \"{entry.Name}\"").ToList();
        errors.AddRange(FindLoneNames(texts, patterns, allowlist));
        errors.AddRange(
            from misspelling in SwappedLetters.Find(NameIndex.SplitNames(texts).ToHashSet())
            where !allowlist.Has("name", misspelling.Name)
            select $"{Content.FindPosition(misspelling.Name, misspelling.File)}: "
                + $"\"{misspelling.Name}\" should be \"{misspelling.Meant}\"");
        Report(errors, allowlist);

        // Whether code mentions a name. Numbers at its end don't matter, because code may append them.
        bool IsRead(string name) => words.Contains(name) || words.Contains(name.TrimEnd([.. "0123456789"]))
            || patterns.Exists(pattern => CodeString.Matches(pattern, name));

        bool IsVariant(string name) =>
            endings.Exists(ending =>
                name.EndsWith(ending, StringComparison.Ordinal) && words.Contains(name[..^ending.Length]));
    }

    /// <summary>Finds names that occur in only one column of one table and nowhere else.</summary>
    private static IEnumerable<string> FindLoneNames(
        IEnumerable<string> texts, List<string> patterns, Allowlist allowlist)
    {
        var mentioned =
            NameIndex.SplitNames(texts.Concat(Content.TemplateWords).Concat(Content.TextKeys).Concat(Content.Sprites)
            .Concat(Content.PathParts)).Concat(NameIndex.FindIdentifiers(s_client)).Concat(
                NameIndex.FindIdentifiers(s_server))
            .Select(CodeString.MaskDigits).ToHashSet();
        return from occurrences in Content.NamesInTables
            where occurrences.Key.Any(char.IsLetter) && !mentioned.Contains(occurrences.Key)
                && occurrences.Select(static found => (found.Table, CodeString.MaskDigits(found.Path))).Distinct()
                    .Count() == 1
            let lone = occurrences.First()
            where !NameIndex.IsColour(lone.Name) && !patterns.Exists(pattern => CodeString.Matches(pattern, lone.Name))
                && !IsPart(lone.Name) && !allowlist.Has("name", lone.Name)
            select $"{Content.FindPosition(lone.Name, lone.Table + ".json")}: nothing else mentions \"{lone.Name}\"";

        // Whether a name is part of a longer one. Code adds a prefix or suffix to many names in tables to find a sprite
        // or row.
        static bool IsPart(string name) => Content.Sprites.Concat(Content.Keys).Any(longerName =>
            longerName.StartsWith(name + "_", StringComparison.Ordinal)
                || longerName.EndsWith("_" + name, StringComparison.Ordinal));
    }

    private static void Check(Source side, NameIndex index, string allowlistFile)
    {
        var allowlist = new Allowlist(allowlistFile);
        var unknown =
            from use in side.Uses.Names
            from kind in use.Kinds
            where !index.Exists(kind, use.Name.Value)
            select (Kind: Describe(kind), use.Name);
        var longerStrings = side.Flow.FindLongerStrings();
        var unmentioned =
            from text in side.Uses.Unclassified.AsParallel()
            where !index.IsMentioned(text.Value) && !longerStrings[text.Node].Any(index.IsMentioned)
            select (Kind: "other mention of", Name: text);
        var columns =
            from read in new TableReads(side.Flow).Find()
            where !Content.HasColumn(read.Tables, read.Column.Value)
            let tables = string.Join(", ", read.Tables.Order(StringComparer.Ordinal))
            select (Kind: $"column of {tables}", Name: read.Column);
        var errors = unknown.Concat(unmentioned).Concat(columns)
            .Where(error => !allowlist.Has(error.Kind, error.Name.Value))
            .Select(static error => $"{error.Name.Position}: there is no {error.Kind} \"{error.Name.Value}\"").ToList();
        Report(errors, allowlist);
    }

    private static string Describe(NameKind kind) => kind switch
    {
        NameKind.FiredEvent => "listener to",
        NameKind.HandledEvent => "source of",
        NameKind.Message => "text",
        NameKind.Written => "reader of",
        _ => $"{kind}".ToLowerInvariant(),
    };

    private static void Report(List<string> errors, Allowlist allowlist) =>
        Expect.None(errors.Concat(allowlist.UnneededLines).Distinct().Order(StringComparer.Ordinal));
}
