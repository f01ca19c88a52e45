/*
 * Decides whether a name found in the client's code refers to something that exists. The
 * constructor gathers sets of known names from the syntax trees of the server, rules and engine,
 * from the client's compilation and its analysed texts, and from the packed content. Has then
 * picks the set that suits the kind of name and looks the name up, in some cases piece by piece.
 * The sets are filled once and only read afterwards.
 */
using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Movra.Code.Tests;

/// <summary>What the names of the client's code can mean: things of the content, the server and the client itself.</summary>
internal sealed partial class Answers
{
    /// <summary>
    /// Actions are stored as "Class.Method". Created, fired and heard hold whole names, while
    /// members hold single words.
    /// </summary>
    private readonly HashSet<string> _actions, _callable, _created, _fired, _heard, _members;
    private readonly HashSet<string> _tables = [.. Content.Tables.Keys];

    public Answers(CSharpCompilation client, TextFlow flow, NameUses uses)
    {
        // These trees serve twice, for the texts below and for the actions, so the server is
        // parsed only once.
        var server = Project.Parse("Movra.Server");
        // Must be set before the members are gathered, since they include the words of these
        // texts. The parallel query may return texts in any order, which doesn't matter for a set.
        OtherTexts = [.. server.Concat(Project.Parse("Movra.Rules")).Concat(Project.Parse("Movra.Engine")).AsParallel()
            .SelectMany(static tree => tree.GetRoot().DescendantTokens())
            .Where(static token => token.IsKind(SyntaxKind.StringLiteralToken) || token.IsKind(SyntaxKind.InterpolatedStringTextToken))
            .Select(static token => token.ValueText)];
        _actions = [.. Methods(server).Where(static method => method.Modifiers.Any(SyntaxKind.PublicKeyword))
            .Select(static method => $"{(method.Parent as ClassDeclarationSyntax)?.Identifier.ValueText}.{method.Identifier.ValueText}")];
        // Only methods that carry an attribute count, whichever attribute it is.
        _callable = [.. Methods(client.SyntaxTrees).Where(static method => method.AttributeLists.Any())
            .Select(static method => method.Identifier.ValueText)];
        (_created, _fired, _heard) = (Of(NameKind.Created), Of(NameKind.Fired), Of(NameKind.Heard));
        // Names and values in turn.
        var made = flow.Calls.Where(static call => call.TargetMethod is { Name: "Create", ContainingType.Name: "JsonTree" })
            .SelectMany(static call => TextFlow.Parts(call.Arguments[0].Value).Where(static (_, index) => index % 2 == 0))
            .Select(TextFlow.Pattern);
        // A member counts as known if it is written anywhere: under a name of kind Written, as a
        // key, as a name given to JsonTree.Create, or within a text of the other projects.
        var written = Of(NameKind.Written).Concat(flow.Keys).Concat(made).Concat(OtherTexts);
        _members = [.. written.SelectMany(static text => Words().Split(text)), .. Content.Names];

        HashSet<string> Of(NameKind kind) =>
            [.. uses.Names.Where(name => name.Kinds.Contains(kind)).Select(static name => name.Name.Value)];
    }

    /// <summary>The texts in the code of the server and of what the client is built on.</summary>
    public HashSet<string> OtherTexts { get; }

    /// <summary>
    /// Paths are judged step by step. "/City/Build" is looked up as the action "City.Build", the
    /// child "../icon" only needs "icon" to be known, and in the value "level.3" the step "3"
    /// passes because it has no letters. Fired and Heard check each other: a fired name needs a
    /// listener, and a heard name needs something that fires it. Kinds without a case are accepted.
    /// </summary>
    public bool Has(NameKind kind, string name) => kind switch
    {
        NameKind.Text => Text.IsAmong(name, Content.Texts),
        NameKind.Sprite => Text.IsAmong(name, Content.Sprites),
        NameKind.Table => Text.IsAmong(name, _tables),
        NameKind.Action => Text.IsAmong(name.TrimStart('/').Replace('/', '.'), _actions),
        NameKind.Screen => name.Contains(Text.Any) || Content.HasScreen(name),
        NameKind.Method => Text.IsAmong(name, _callable),
        NameKind.Child => name.Split('/').All(step =>
            step is "" or ".." || Text.IsAmong(step, Content.Objects) || _created.Contains(step) || Content.Names.Contains(step)),
        NameKind.Value => name.Split('.', '/').All(step => !step.Any(char.IsLetter) || Text.IsAmong(step, _members)),
        NameKind.Fired => _heard.Any(heard => Reaches(name, heard)),
        // Every change of a value is fired.
        NameKind.Heard => name.StartsWith("property_change", StringComparison.Ordinal) || _fired.Any(fired => Reaches(fired, name)),
        _ => true,
    };

    /// <summary>
    /// Splits at everything except word characters, "-" and "*", so "a.b,c*" gives "a", "b" and
    /// "c*".
    /// </summary>
    [GeneratedRegex(@"[^\w*-]+")]
    public static partial Regex Words();

    /// <summary>
    /// Includes methods of nested types but not local functions, which have another syntax node.
    /// </summary>
    private static IEnumerable<MethodDeclarationSyntax> Methods(IEnumerable<SyntaxTree> trees) =>
        trees.SelectMany(static tree => tree.GetRoot().DescendantNodes().OfType<MethodDeclarationSyntax>());

    /// <summary>Those who listen to "a" hear of "a.b" too.</summary>
    private static bool Reaches(string fired, string heard) =>
        Text.Fits(fired, heard) || Text.Fits(heard, fired) || fired.StartsWith(heard + ".", StringComparison.Ordinal);
}
