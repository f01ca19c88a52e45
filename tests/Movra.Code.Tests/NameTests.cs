namespace Movra.Code.Tests;

/// <summary>Names that code and content share: a misspelt one would read as nothing.</summary>
public sealed class NameTests
{
    private static readonly TextFlow s_flow;
    private static readonly NameUses s_uses;
    private static readonly Answers s_answers;

    static NameTests()
    {
        var client = Project.Compile("Movra.Game");
        s_flow = new TextFlow(client);
        s_uses = new NameUses(s_flow);
        s_answers = new Answers(client, s_flow, s_uses);
    }

    [Fact]
    public void What_code_names_exists()
    {
        var exceptions = new Exceptions("names.txt");
        var unknown =
            from use in s_uses.Names
            from kind in use.Kinds
            where !s_answers.Has(kind, use.Name.Value)
            select (Kind: Word(kind), use.Name);
        var columns =
            from read in new TableReads(s_flow).Find()
            where !Content.HasColumn(read.Tables, read.Column.Value)
            select (Kind: $"column of {string.Join(", ", read.Tables.Order(StringComparer.Ordinal))}", Name: read.Column);
        var faults = unknown.Concat(columns)
            .Where(fault => !exceptions.Has(fault.Kind, fault.Name.Value))
            .Select(static fault => $"{fault.Name.Place}: there is no {fault.Kind} \"{fault.Name.Value}\"").ToList();
        Report(faults, exceptions);
    }

    [Fact]
    public void What_content_has_is_read()
    {
        var exceptions = new Exceptions("unread.txt");
        var texts = s_flow.Literals.Concat(s_answers.OtherTexts).ToHashSet();
        var words = texts.SelectMany(static text => Answers.Words().Split(text)).Concat(texts).Concat(Content.Values).ToHashSet();
        var patterns = texts.Where(static text => text.Contains(Text.Any) && text.Any(char.IsLetter) && !text.Contains(' '))
            .Concat(texts.Where(static text => text.EndsWith('_')).Select(static text => text + Text.Any)).ToList();
        var endings = texts.Where(static text => text.Length > 1 && text[0] == '_').ToList();

        // A row's own name may be that of its text.
        var faults = Content.Texts.Except(Content.Names).Where(name => !IsVariant(name)).Select(static name => (Kind: "text", Name: name))
            .Concat(Content.Tables.Keys.Where(name => !IsVariant(name)).Select(static name => (Kind: "table", Name: name)))
            .Concat(Content.Columns.Select(static name => (Kind: "column", Name: name)))
            .Where(thing => !IsRead(thing.Name) && !exceptions.Has(thing.Kind, thing.Name))
            .Select(static thing => $"nothing reads the {thing.Kind} \"{thing.Name}\"").ToList();
        Report(faults, exceptions);

        // Columns are numbered by code too that is only searched for texts.
        bool IsRead(string name) => words.Contains(name) || words.Contains(name.TrimEnd([.. "0123456789"]))
            || patterns.Exists(pattern => Text.Fits(pattern, name));

        bool IsVariant(string name) =>
            endings.Exists(ending => name.EndsWith(ending, StringComparison.Ordinal) && words.Contains(name[..^ending.Length]));
    }

    private static string Word(NameKind kind) => kind switch
    {
        NameKind.Fired => "listener to",
        NameKind.Heard => "source of",
        _ => $"{kind}".ToLowerInvariant(),
    };

    private static void Report(List<string> faults, Exceptions exceptions)
    {
        faults.AddRange(exceptions.Unneeded);
        Assert.True(faults.Count == 0, string.Join('\n', faults.Distinct().Order(StringComparer.Ordinal)));
    }
}
