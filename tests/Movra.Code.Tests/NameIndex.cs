using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Movra.Code.Tests;

/// <summary>
/// Knows which names exist. It checks the names that the client's or the server's code uses against the content and the
/// code of both.
/// </summary>
internal sealed partial class NameIndex
{
    private readonly HashSet<string> _actions, _callable, _created, _firedEvents, _handledEvents, _written,
        _sentByOther, _read, _mentioned;
    private readonly IReadOnlySet<string> _tables;

    /// <param name="own">The side (client or server) whose names are checked.</param>
    /// <param name="other">The side that the checked side communicates with.</param>
    /// <param name="tables">The tables that the checked side can read.</param>
    /// <param name="sharedTexts">The strings in the code that both sides share.</param>
    public NameIndex(Source own, Source other, IReadOnlySet<string> tables, IReadOnlyCollection<string> sharedTexts)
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
        (_created, _firedEvents, _handledEvents) =
            (own.NamesOf(NameKind.CreatedObject), own.NamesOf(NameKind.FiredEvent), own.NamesOf(NameKind.HandledEvent));
        _sentByOther = other.WrittenNames;
        _written = [.. own.WrittenNames, .. other.WrittenNames, .. Content.Keys, .. SplitNames(sharedTexts)];
        _read = [.. SplitNames(own.NamesOf(NameKind.Value)), .. SplitNames(other.Flow.Literals), .. Content.Keys,
            .. SplitNames(sharedTexts)];
        _mentioned =
        [
            .. from step in SplitNames(own.Flow.WholeStrings.Select(DataFlow.PatternOf)).CountBy(static step => step)
               where step.Value > 1
               select step.Key,
            .. SplitNames(other.Flow.Literals), .. SplitNames(sharedTexts), .. Identifiers(own), .. Identifiers(other),
            .. Content.Keys, .. Content.Values, .. Content.Objects,
            .. Content.Texts, .. Content.Sprites, .. Content.PathParts,
        ];
    }

    public bool Exists(NameKind kind, string name) => kind switch
    {
        NameKind.Text => Text.IsAmong(name, Content.Texts),
        // Messages that don't look like the key of a text are shown as they are.
        NameKind.Message =>
            !name.Contains('_') || name.AsSpan().ContainsAny(' ', ':') || Text.IsAmong(name, Content.Texts),
        NameKind.Sprite => Text.IsAmong(name, Content.Sprites),
        NameKind.Table => Text.IsAmong(name, _tables),
        NameKind.Action => Text.IsAmong(name.TrimStart('/').Replace('/', '.'), _actions),
        NameKind.Screen => name.Contains(Text.Wildcard) || Content.HasScreen(name),
        NameKind.Sound => name == "NULL" || Text.IsAmong(name, Content.Sounds)
            || Text.IsAmong("sound/" + name, Content.Sounds),
        NameKind.Method => Text.IsAmong(name, _callable),
        NameKind.Child => name.Split('/').All(step =>
            step is "" or ".." || Text.IsAmong(step, Content.Objects) || _created.Contains(step)
                || Content.Keys.Contains(step)),
        NameKind.Field => Text.IsAmong(name, _sentByOther),
        NameKind.Value => IsPath(name, _written),
        NameKind.Written => IsPath(name, _read),
        NameKind.FiredEvent => _handledEvents.Any(heard => Reaches(name, heard)),
        // The property store fires these events whenever a value changes.
        NameKind.HandledEvent => name.StartsWith("property_change", StringComparison.Ordinal)
            || _firedEvents.Any(fired => Reaches(fired, name)),
        _ => true,
    };

    /// <summary>Whether a text, or every word in it, also occurs elsewhere in the code or in the content.</summary>
    public bool IsMentioned(string text) =>
        Words().Split(text)
            .All(step => !step.Any(char.IsLetter) || IsColour(step) || Text.IsAmong(AddWildcards(step), _mentioned))
            || Text.IsAmong(text, _mentioned);

    // Turns a word that begins or ends with "_" into a pattern, because code appends such words to others.
    private static string AddWildcards(string step) =>
        (step[0] == '_' ? $"{Text.Wildcard}" : "") + step + (step[^1] == '_' ? $"{Text.Wildcard}" : "");

    public static bool IsColour(string step) => step.Length is 6 or 8 && step.All(char.IsAsciiHexDigit);

    /// <summary>Splits paths and other texts into single names.</summary>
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

    /// <summary>Whether an event reaches a listener. A listener for "a" also receives "a.b".</summary>
    private static bool Reaches(string fired, string listenedTo) =>
        Text.Matches(fired, listenedTo) || Text.Matches(listenedTo, fired)
        || fired.StartsWith(listenedTo + ".", StringComparison.Ordinal);
}
