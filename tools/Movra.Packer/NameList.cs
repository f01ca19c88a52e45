using System.Globalization;
using System.Text.RegularExpressions;

namespace Movra.Packer;

/// <summary>Reads names that are separated by spaces. "star_[1..3]" stands for "star_1 star_2 star_3".</summary>
internal static partial class NameList
{
    public static IReadOnlyList<string> Read(string text) =>
        [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).SelectMany(Expand)];

    private static IEnumerable<string> Expand(string name)
    {
        var range = RangeRegex().Match(name);
        if (!range.Success)
            return [name];
        var first = int.Parse(range.Groups[1].ValueSpan, CultureInfo.InvariantCulture);
        return Enumerable.Range(first, int.Parse(range.Groups[2].ValueSpan, CultureInfo.InvariantCulture) - first + 1)
            .SelectMany(n =>
                Expand(name[..range.Index] + n.ToString(CultureInfo.InvariantCulture)
                    + name[(range.Index + range.Length)..]));
    }

    [GeneratedRegex(@"\[(\d+)\.\.(\d+)\]")]
    private static partial Regex RangeRegex();
}
