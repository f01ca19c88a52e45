using System.Runtime.CompilerServices;
using System.Text;

namespace Movra.Game;

/// <summary>
/// Reuses strings that are needed again and again, for example while the player drags the map, instead of creating each
/// anew.
/// </summary>
public static class StringPool
{
    private const int MaxTexts = 10000;

    private static readonly string?[] s_numbers = new string?[1024];
    private static readonly HashSet<string> s_texts = [];

    public static string Get(int number) =>
        (uint)number < s_numbers.Length
            ? s_numbers[number] ??= number.ToString(CultureInfo.InvariantCulture)
            : Get($"{number}");

    public static string Get(ref DefaultInterpolatedStringHandler text)
    {
        var known = GetOrAdd(text.Text);
        text.Clear();
        return known;
    }

    public static string Get(StringBuilder text)
    {
        foreach (var chunk in text.GetChunks())
            if (chunk.Length == text.Length)
                return GetOrAdd(chunk.Span);
        return text.ToString();
    }

    private static string GetOrAdd(ReadOnlySpan<char> letters)
    {
        if (s_texts.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(letters, out var known))
            return known;
        if (s_texts.Count == MaxTexts)
            s_texts.Clear();
        s_texts.Add(known = letters.ToString());
        return known;
    }
}
