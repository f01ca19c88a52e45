namespace Movra.Game;

/// <summary>
/// Spares the reader a new string for every repetition of the same key. Threads may share it: a lost entry is only made
/// again.
/// </summary>
internal static class KnownNames
{
    private const int Size = 2048;
    private const int MaxLength = 32;

    private static readonly string?[] s_names = new string?[Size];

    public static (string Name, int Hash) Get(ReadOnlySpan<char> name)
    {
        var hash = MemberTable.HashOf(name);
        if (name.Length is 0 or > MaxLength)
            return (name.ToString(), hash);
        ref var place = ref s_names[hash & (Size - 1)];
        var known = place;
        if (known is null || !name.SequenceEqual(known))
            place = known = name.ToString();
        return (known, hash);
    }
}
