using System.Runtime.CompilerServices;
using System.Text;

namespace Movra.Game;

/// <summary>
/// Reuses strings that are needed again and again, for example while the player drags the map, to avoid allocating
/// memory.
/// </summary>
public static class StringPool
{
    private const int MaxTexts = 10000;

    private static readonly string?[] s_numberTexts = new string?[1024];
    private static readonly HashSet<string> s_pooledTexts = [];

    public static string Get(int number) =>
        (uint)number < s_numberTexts.Length
            ? s_numberTexts[number] ??= number.ToString(CultureInfo.InvariantCulture)
            : Get($"{number}");

    public static string Get(ref DefaultInterpolatedStringHandler text)
    {
        var pooled = GetOrAdd(text.Text);
        text.Clear();
        return pooled;
    }

    public static string Get(StringBuilder text)
    {
        foreach (var chunk in text.GetChunks())
            if (chunk.Length == text.Length)
                return GetOrAdd(chunk.Span);
        return text.ToString();
    }

    private static string GetOrAdd(ReadOnlySpan<char> text)
    {
        if (s_pooledTexts.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(text, out var pooled))
            return pooled;
        if (s_pooledTexts.Count == MaxTexts)
            s_pooledTexts.Clear();
        s_pooledTexts.Add(pooled = text.ToString());
        return pooled;
    }
}
