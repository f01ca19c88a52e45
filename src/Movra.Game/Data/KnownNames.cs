namespace Movra.Game;

/// <summary>Spares the reader a new string for every repetition of the same key. Threads may share it: a lost entry is only made again.</summary>
internal static class KnownNames
{
    private const int Size = 2048;
    private const int LongestName = 32;

    private static readonly string?[] s_names = new string?[Size];

    public static string Get(ReadOnlySpan<char> name)
    {
        if (name.Length is 0 or > LongestName)
            return name.ToString();
        var hash = name.Length;
        foreach (var c in name)
            hash = hash * 31 + c;
        ref var known = ref s_names[(hash ^ (hash >> 11)) & (Size - 1)];
        if (known is { } text && name.SequenceEqual(text))
            return text;
        return known = name.ToString();
    }
}
