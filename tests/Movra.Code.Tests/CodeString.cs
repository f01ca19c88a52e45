using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;

namespace Movra.Code.Tests;

/// <summary>
/// A string in the code, and its syntax node. <see cref="Wildcard"/> stands for parts that are only known at run time.
/// </summary>
internal sealed partial record CodeString(string Value, SyntaxNode Node)
{
    public const char Wildcard = '*';

    /// <summary>The file and line of the string.</summary>
    public string Position => PositionOf(Node);

    public static string PositionOf(SyntaxNode node) =>
        $"{Path.GetRelativePath(Project.Root, node.SyntaxTree.FilePath)}:{node.GetLocation().GetLineSpan().StartLinePosition.Line + 1}";

    /// <summary>Whether the names contain the value. If the value is a pattern, one matching name is enough.</summary>
    public static bool IsAmong(string value, IReadOnlySet<string> names) =>
        value.Contains(Wildcard) ? names.Any(name => Matches(value, name)) : names.Contains(value);

    /// <summary>Replaces each number in a name by 0.</summary>
    public static string MaskDigits(string name) => Number().Replace(name, "0");

    [GeneratedRegex(@"\d+")]
    private static partial Regex Number();

    /// <summary>Whether a name matches a pattern, in which <see cref="Wildcard"/> stands for any text.</summary>
    public static bool Matches(string pattern, string name)
    {
        var parts = pattern.Split(Wildcard);
        if (!name.StartsWith(parts[0], StringComparison.Ordinal) || !name.EndsWith(parts[^1], StringComparison.Ordinal))
            return false;
        var position = 0;
        foreach (var part in parts)
        {
            var found = name.IndexOf(part, position, StringComparison.Ordinal);
            if (found < 0)
                return false;
            position = found + part.Length;
        }
        return parts.Length > 1 || position == name.Length;
    }
}
