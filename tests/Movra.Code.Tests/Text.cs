using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;

namespace Movra.Code.Tests;

/// <summary>
/// A text where the code names something. What is only known when the game runs stands in it as <see cref="Any"/>.
/// </summary>
internal sealed partial record Text(string Value, SyntaxNode Node)
{
    public const char Any = '*';

    /// <summary>The file and line.</summary>
    public string Place => PlaceOf(Node);

    public static string PlaceOf(SyntaxNode node) =>
        $"{Path.GetRelativePath(Project.Root, node.SyntaxTree.FilePath)}:{node.GetLocation().GetLineSpan().StartLinePosition.Line + 1}";

    /// <summary>Whether a name is there, or could be.</summary>
    public static bool IsAmong(string value, IReadOnlySet<string> names) =>
        value.Contains(Any) ? names.Any(name => Fits(value, name)) : names.Contains(value);

    /// <summary>A name without its numbers.</summary>
    public static string MaskDigits(string name) => Number().Replace(name, "0");

    [GeneratedRegex(@"\d+")]
    private static partial Regex Number();

    /// <summary>Whether a text with unknown places can become this name.</summary>
    public static bool Fits(string value, string name)
    {
        var parts = value.Split(Any);
        if (!name.StartsWith(parts[0], StringComparison.Ordinal) || !name.EndsWith(parts[^1], StringComparison.Ordinal))
            return false;
        var at = 0;
        foreach (var part in parts)
        {
            var found = name.IndexOf(part, at, StringComparison.Ordinal);
            if (found < 0)
                return false;
            at = found + part.Length;
        }
        return parts.Length > 1 || at == name.Length;
    }
}
