using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Movra.Code.Tests;

/// <summary>What the names in one side's code can mean: things of content, of the other side and its own.</summary>
internal sealed partial class NameIndex
{
    private readonly HashSet<string> _actions, _callable, _created, _fired, _heard, _written, _sent, _read, _said;
    private readonly IReadOnlySet<string> _tables;

    /// <param name="own">The side whose names are asked for.</param>
    /// <param name="other">Whom it speaks with.</param>
    /// <param name="tables">Those that it can read.</param>
    /// <param name="common">Texts in the code that both are built on.</param>
    public NameIndex(Source own, Source other, IReadOnlySet<string> tables, IReadOnlyCollection<string> common)
    {
        _tables = tables;
        _actions =
        [
            .. from method in Methods(other)
               where method.Modifiers.Any(SyntaxKind.PublicKeyword)
               let module = ((TypeDeclarationSyntax)method.Parent!).Identifier
               select $"{module.ValueText}.{method.Identifier.ValueText}",
        ];
        _callable =
            [.. from method in Methods(own) where method.AttributeLists.Any() select method.Identifier.ValueText];
        (_created, _fired, _heard) = (own.Of(NameKind.Created), own.Of(NameKind.Fired), own.Of(NameKind.Heard));
        _sent = other.Written;
        _written = [.. own.Written, .. other.Written, .. Content.Names, .. SplitNames(common)];
        _read = [.. SplitNames(own.Of(NameKind.Value)), .. SplitNames(other.Flow.Literals), .. Content.Names,
            .. SplitNames(common)];
        _said =
        [
            .. from step in SplitNames(own.Flow.Whole.Select(DataFlow.Pattern)).CountBy(static step => step)
               where step.Value > 1
               select step.Key,
            .. SplitNames(other.Flow.Literals), .. SplitNames(common), .. Identifiers(own), .. Identifiers(other),
            .. Content.Names, .. Content.Values, .. Content.Objects,
            .. Content.Texts, .. Content.Sprites, .. Content.Files,
        ];
    }

    public bool Has(NameKind kind, string name) => kind switch
    {
        NameKind.Text => Text.IsAmong(name, Content.Texts),
        // Other texts are shown as they are.
        NameKind.Message =>
            !name.Contains('_') || name.AsSpan().ContainsAny(' ', ':') || Text.IsAmong(name, Content.Texts),
        NameKind.Sprite => Text.IsAmong(name, Content.Sprites),
        NameKind.Table => Text.IsAmong(name, _tables),
        NameKind.Action => Text.IsAmong(name.TrimStart('/').Replace('/', '.'), _actions),
        NameKind.Screen => name.Contains(Text.Any) || Content.HasScreen(name),
        NameKind.Sound => name == "NULL" || Text.IsAmong(name, Content.Sounds)
            || Text.IsAmong("sound/" + name, Content.Sounds),
        NameKind.Method => Text.IsAmong(name, _callable),
        NameKind.Child => name.Split('/').All(step =>
            step is "" or ".." || Text.IsAmong(step, Content.Objects) || _created.Contains(step)
                || Content.Names.Contains(step)),
        NameKind.Field => Text.IsAmong(name, _sent),
        NameKind.Value => IsPath(name, _written),
        NameKind.Written => IsPath(name, _read),
        NameKind.Fired => _heard.Any(heard => Reaches(name, heard)),
        // Every change of a value is fired.
        NameKind.Heard => name.StartsWith("property_change", StringComparison.Ordinal)
            || _fired.Any(fired => Reaches(fired, name)),
        _ => true,
    };

    /// <summary>Whether anybody else mentions a text, or all that it consists of.</summary>
    public bool IsSaid(string text) =>
        Words().Split(text).All(step => !step.Any(char.IsLetter) || IsColour(step) || Text.IsAmong(Open(step), _said))
            || Text.IsAmong(text, _said);

    // What begins or ends with "_" is looked for in longer names.
    private static string Open(string step) =>
        (step[0] == '_' ? $"{Text.Any}" : "") + step + (step[^1] == '_' ? $"{Text.Any}" : "");

    public static bool IsColour(string step) => step.Length is 6 or 8 && step.All(char.IsAsciiHexDigit);

    /// <summary>The single names in paths and other texts.</summary>
    public static IEnumerable<string> SplitNames(IEnumerable<string> texts) =>
        texts.SelectMany(static text => Words().Split(text));

    [GeneratedRegex(@"[^\w*-]+")]
    private static partial Regex Words();

    private static bool IsPath(string name, HashSet<string> steps) =>
        name.Split('.', '/').All(step => !step.Any(char.IsLetter) || Text.IsAmong(step, steps));

    private static IEnumerable<MethodDeclarationSyntax> Methods(Source source) => source.Code.SyntaxTrees
        .SelectMany(static tree => tree.GetRoot().DescendantNodes().OfType<MethodDeclarationSyntax>());

    public static IEnumerable<string> Identifiers(Source source) => source.Code.SyntaxTrees
        .SelectMany(static tree => tree.GetRoot().DescendantTokens())
        .Where(static token => token.IsKind(SyntaxKind.IdentifierToken)).Select(static token => token.ValueText);

    /// <summary>Those who listen to "a" hear of "a.b" too.</summary>
    private static bool Reaches(string fired, string heard) =>
        Text.Fits(fired, heard) || Text.Fits(heard, fired) || fired.StartsWith(heard + ".", StringComparison.Ordinal);
}
