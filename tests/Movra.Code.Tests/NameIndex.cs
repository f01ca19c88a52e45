using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Movra.Code.Tests;

/// <summary>
/// Checks whether the names that the client's or the server's code uses exist in the content or in the code of either
/// side.
/// </summary>
internal sealed partial class NameIndex
{
    private readonly HashSet<string> _actions, _callable, _created, _firedEvents, _handledEvents, _written,
        _sentByOther, _read, _mentioned;
    private readonly IReadOnlySet<string> _tables;

    /// <param name="checkedSide">The side (client or server) whose names are checked.</param>
    /// <param name="otherSide">The side that the checked side communicates with.</param>
    /// <param name="tables">The tables that the checked side can read.</param>
    /// <param name="sharedTexts">The strings in the code that both sides share.</param>
    public NameIndex(Source checkedSide, Source otherSide, IReadOnlySet<string> tables,
        IReadOnlyCollection<string> sharedTexts)
    {
        _tables = tables;
        _actions =
        [
            .. from method in Methods(otherSide)
               where method.Modifiers.Any(SyntaxKind.PublicKeyword)
               let module = ((TypeDeclarationSyntax)method.Parent!).Identifier
               select $"{module.ValueText}.{method.Identifier.ValueText}",
        ];
        _callable =
            [.. from method in Methods(
                checkedSide) where method.AttributeLists.Any() select method.Identifier.ValueText];
        (_created, _firedEvents, _handledEvents) =
            (checkedSide.NamesOf(NameKind.CreatedObject), checkedSide.NamesOf(NameKind.FiredEvent),
                checkedSide.NamesOf(NameKind.HandledEvent));
        _sentByOther = otherSide.WrittenNames;
        _written =
            [.. checkedSide.WrittenNames, .. otherSide.WrittenNames, .. Content.Keys, .. SplitNames(sharedTexts)];
        _read = [.. SplitNames(checkedSide.NamesOf(NameKind.Value)), .. SplitNames(otherSide.Flow.Literals),
            .. Content.Keys,
            .. SplitNames(sharedTexts)];
        _mentioned =
        [
            .. from name in SplitNames(checkedSide.Flow.WholeStrings.Select(DataFlow.PatternOf))
                .CountBy(static name => name)
               where name.Value > 1
               select name.Key,
            .. SplitNames(otherSide.Flow.Literals), .. SplitNames(sharedTexts), .. FindIdentifiers(checkedSide),
            .. FindIdentifiers(otherSide),
            .. Content.Keys, .. Content.Values, .. Content.Objects,
            .. Content.TextKeys, .. Content.Sprites, .. Content.PathParts,
        ];
    }

    public bool Exists(NameKind kind, string name) => kind switch
    {
        NameKind.Text => CodeString.IsAmong(name, Content.TextKeys),
        // Messages that don't look like the key of a text are shown as they are.
        NameKind.Message =>
            !name.Contains('_') || name.AsSpan().ContainsAny(' ', ':') || CodeString.IsAmong(name, Content.TextKeys),
        NameKind.Sprite => CodeString.IsAmong(name, Content.Sprites),
        NameKind.Table => CodeString.IsAmong(name, _tables),
        NameKind.Action => CodeString.IsAmong(name.TrimStart('/').Replace('/', '.'), _actions),
        NameKind.Screen => name.Contains(CodeString.Wildcard) || Content.HasScreen(name),
        NameKind.Sound => name == "NULL" || CodeString.IsAmong(name, Content.Sounds)
            || CodeString.IsAmong("sound/" + name, Content.Sounds),
        NameKind.Method => CodeString.IsAmong(name, _callable),
        NameKind.Child => name.Split('/').All(segment =>
            segment is "" or ".." || CodeString.IsAmong(segment, Content.Objects) || _created.Contains(segment)
                || Content.Keys.Contains(segment)),
        NameKind.Field => CodeString.IsAmong(name, _sentByOther),
        NameKind.Value => IsPath(name, _written),
        NameKind.Written => IsPath(name, _read),
        NameKind.FiredEvent => _handledEvents.Any(handled => Reaches(name, handled)),
        // The property store fires these events whenever a value changes.
        NameKind.HandledEvent => name.StartsWith("property_change", StringComparison.Ordinal)
            || _firedEvents.Any(fired => Reaches(fired, name)),
        _ => true,
    };

    /// <summary>Whether a text, or every word in it, also occurs elsewhere in the code or in the content.</summary>
    public bool IsMentioned(string text) =>
        Words().Split(text)
            .All(name =>
                !name.Any(char.IsLetter) || IsColour(name) || CodeString.IsAmong(AddWildcards(name), _mentioned))
            || CodeString.IsAmong(text, _mentioned);

    // Turns a word that begins or ends with "_" into a pattern, because code appends such words to others.
    private static string AddWildcards(string name) =>
        (name[0] == '_' ? $"{CodeString.Wildcard}" : "") + name + (name[^1] == '_' ? $"{CodeString.Wildcard}" : "");

    public static bool IsColour(string name) => name.Length is 6 or 8 && name.All(char.IsAsciiHexDigit);

    /// <summary>Splits paths and other texts into single names.</summary>
    public static IEnumerable<string> SplitNames(IEnumerable<string> texts) =>
        texts.SelectMany(static text => Words().Split(text));

    [GeneratedRegex(@"[^\w*-]+")]
    private static partial Regex Words();

    private static bool IsPath(string name, HashSet<string> names) =>
        name.Split('.', '/').All(segment => !segment.Any(char.IsLetter) || CodeString.IsAmong(segment, names));

    private static IEnumerable<MethodDeclarationSyntax> Methods(Source source) => source.Code.SyntaxTrees
        .SelectMany(static tree => tree.GetRoot().DescendantNodes().OfType<MethodDeclarationSyntax>());

    public static IEnumerable<string> FindIdentifiers(Source source) => source.Code.SyntaxTrees
        .SelectMany(static tree => tree.GetRoot().DescendantTokens())
        .Where(static token => token.IsKind(SyntaxKind.IdentifierToken)).Select(static token => token.ValueText);

    /// <summary>Whether an event reaches a listener. A listener for "a" also receives "a.b".</summary>
    private static bool Reaches(string fired, string listenedTo) =>
        CodeString.Matches(fired, listenedTo) || CodeString.Matches(listenedTo, fired)
        || fired.StartsWith(listenedTo + ".", StringComparison.Ordinal);
}
