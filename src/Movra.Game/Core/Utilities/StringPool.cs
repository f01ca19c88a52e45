using System.Runtime.CompilerServices;
using System.Text;

namespace Movra.Game;

/// <summary>
/// Texts that are written again and again, each made once: a dragged map asks for the same ones all the time.
/// </summary>
public static class StringPool
{
    private const int MaxTexts = 10000;

    private static readonly string?[] s_numbers = new string?[1024];
    private static readonly HashSet<string> s_texts = [];

    public static string Of(int number) =>
        (uint)number < s_numbers.Length
            ? s_numbers[number] ??= number.ToString(CultureInfo.InvariantCulture)
            : Of($"{number}");

    public static string Of(ref DefaultInterpolatedStringHandler text)
    {
        var known = Find(text.Text);
        text.Clear();
        return known;
    }

    public static string Of(StringBuilder text)
    {
        foreach (var chunk in text.GetChunks())
            if (chunk.Length == text.Length)
                return Find(chunk.Span);
        return text.ToString();
    }

    private static string Find(ReadOnlySpan<char> letters)
    {
        if (s_texts.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(letters, out var known))
            return known;
        if (s_texts.Count == MaxTexts)
            s_texts.Clear();
        s_texts.Add(known = letters.ToString());
        return known;
    }
}
