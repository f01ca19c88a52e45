namespace Movra.Code.Tests;

/// <summary>Names that code and content share: a misspelt one would read as nothing.</summary>
public sealed class NameTests
{
    private static readonly Source s_client = new("Movra.Game");
    private static readonly Source s_server = new("Movra.Server");
    private static readonly HashSet<string> s_common =
        [.. Project.TextsOf("Movra.Rules"), .. Project.TextsOf("Movra.Engine"), .. Project.Schema];

    [Fact]
    public void What_the_client_names_exists() =>
        Check(s_client, new NameIndex(s_client, s_server, Content.Downloads, s_common), "names.txt");

    [Fact]
    public void What_the_server_names_exists() =>
        Check(s_server, new NameIndex(s_server, s_client, Content.Tables.Keys.ToHashSet(), s_common),
            "server-names.txt");

    [Fact]
    public void Texts_are_given_the_values_that_they_take() => Expect.None(
        from use in s_client.Uses.FilledTexts.Concat(s_server.Uses.FilledTexts)
        where Content.TextValues.TryGetValue(use.Key.Value, out var taken) && taken > use.Values
        select $"{use.Key.Place}: \"{use.Key.Value}\" takes more than {use.Values} values");

    [Fact]
    public void What_content_names_exists()
    {
        var answers = new NameIndex(s_client, s_server, Content.Downloads, s_common);
        var endings = s_client.Of(NameKind.Value).Where(static name => name[0] == Text.Any && name.Length > 1).ToList();
        var calls =
            from method in Content.Calls
            where !answers.Has(NameKind.Method, method)
            select $"{Content.PlaceOf(method)}: no component has the callable method \"{method}\"";
        var arguments =
            from argument in Content.Arguments
            where !answers.Has(NameKind.Written, argument.Name) && !endings.Exists(end => Text.Fits(end, argument.Name))
            select $"{argument.File}: nothing reads \"{argument.Name}\"";
        Expect.None(calls.Concat(arguments));
    }

    [Fact]
    public void What_content_has_is_read()
    {
        var allowlist = new Allowlist("unread.txt");
        var texts = s_client.Flow.Literals.Concat(Project.TextsOf("Movra.Server")).Concat(s_common).ToHashSet();
        var words = NameIndex.SplitNames(texts).Concat(texts).Concat(Content.Values).ToHashSet();
        var patterns =
            texts.Where(static text => text.Contains(Text.Any) && text.Count(char.IsLetter) > 1 && !text.Contains(' '))
                .Concat(texts.Where(static text => text.EndsWith('_')).Select(static text => text + Text.Any)).ToList();
        var endings = texts.Where(static text => text.Length > 1 && text[0] == '_').ToList();

        // A row's own name may be that of its text.
        var faults = Content.Texts.Except(Content.Names).Where(name => !IsVariant(name))
            .Select(static name => (Kind: "text", Name: name))
            .Concat(Content.Tables.Keys.Where(name => !IsVariant(name))
                .Select(static name => (Kind: "table", Name: name)))
            .Concat(Content.Columns.Select(static name => (Kind: "column", Name: name)))
            .Where(thing => !IsRead(thing.Name) && !allowlist.Has(thing.Kind, thing.Name))
            .Select(static thing => (thing.Kind, thing.Name,
                Place: Content.PlaceOf(thing.Name, thing.Kind == "text" ? "texts/" : "tables/")))
            .Select(static thing => $"{thing.Place}: nothing reads the {thing.Kind} \"{thing.Name}\"").ToList();
        faults.AddRange(FindLoneNames(texts, patterns, allowlist));
        faults.AddRange(
            from slip in SwappedLetters.Find(NameIndex.SplitNames(texts).ToHashSet())
            where !allowlist.Has("name", slip.Name)
            select $"{Content.PlaceOf(slip.Name, slip.File)}: \"{slip.Name}\" should be \"{slip.Meant}\"");
        Report(faults, allowlist);

        // Columns are numbered by code too that is only searched for texts.
        bool IsRead(string name) => words.Contains(name) || words.Contains(name.TrimEnd([.. "0123456789"]))
            || patterns.Exists(pattern => Text.Fits(pattern, name));

        bool IsVariant(string name) =>
            endings.Exists(ending =>
                name.EndsWith(ending, StringComparison.Ordinal) && words.Contains(name[..^ending.Length]));
    }

    /// <summary>What stands in one place of the tables and nowhere else.</summary>
    private static IEnumerable<string> FindLoneNames(
        IEnumerable<string> texts, List<string> patterns, Allowlist allowlist)
    {
        var said = NameIndex.SplitNames(texts.Concat(Content.Named).Concat(Content.Texts).Concat(Content.Sprites)
            .Concat(Content.Files)).Concat(NameIndex.Identifiers(s_client)).Concat(NameIndex.Identifiers(s_server))
            .Select(Text.MaskDigits).ToHashSet();
        return from places in Content.TableNames
            where places.Key.Any(char.IsLetter) && !said.Contains(places.Key)
                && places.Select(static found => (found.Table, Text.MaskDigits(found.Place))).Distinct().Count() == 1
            let lone = places.First()
            where !NameIndex.IsColour(lone.Name) && !patterns.Exists(pattern => Text.Fits(pattern, lone.Name))
                && !IsPart(lone.Name) && !allowlist.Has("name", lone.Name)
            select $"{Content.PlaceOf(lone.Name, lone.Table + ".json")}: nobody else mentions \"{lone.Name}\"";

        // Many pictures and rows are named by a table and what the code adds.
        static bool IsPart(string name) => Content.Sprites.Concat(Content.Names).Any(whole =>
            whole.StartsWith(name + "_", StringComparison.Ordinal)
                || whole.EndsWith("_" + name, StringComparison.Ordinal));
    }

    private static void Check(Source side, NameIndex answers, string list)
    {
        var allowlist = new Allowlist(list);
        var unknown =
            from use in side.Uses.Names
            from kind in use.Kinds
            where !answers.Has(kind, use.Name.Value)
            select (Kind: Word(kind), use.Name);
        var longer = side.Flow.FindLonger();
        var lonely =
            from text in side.Uses.Others.AsParallel()
            where !answers.IsSaid(text.Value) && !longer[text.Node].Any(answers.IsSaid)
            select (Kind: "other mention of", Name: text);
        var columns =
            from read in new TableReads(side.Flow).Find()
            where !Content.HasColumn(read.Tables, read.Column.Value)
            let tables = string.Join(", ", read.Tables.Order(StringComparer.Ordinal))
            select (Kind: $"column of {tables}", Name: read.Column);
        var faults = unknown.Concat(lonely).Concat(columns)
            .Where(fault => !allowlist.Has(fault.Kind, fault.Name.Value))
            .Select(static fault => $"{fault.Name.Place}: there is no {fault.Kind} \"{fault.Name.Value}\"").ToList();
        Report(faults, allowlist);
    }

    private static string Word(NameKind kind) => kind switch
    {
        NameKind.Fired => "listener to",
        NameKind.Heard => "source of",
        NameKind.Message => "text",
        NameKind.Written => "reader of",
        _ => $"{kind}".ToLowerInvariant(),
    };

    private static void Report(List<string> faults, Allowlist allowlist) =>
        Expect.None(faults.Concat(allowlist.Unneeded).Distinct().Order(StringComparer.Ordinal));
}
