namespace Movra.Game;

/// <summary>
/// A cache of keys, so that reading JSON doesn't create a new string for each repetition of a key. Several threads may
/// use it without a lock: if one overwrites another's entry, the string is simply created again.
/// </summary>
internal static class KeyCache
{
    private const int Capacity = 2048;
    private const int MaxLength = 32;

    private static readonly string?[] s_keys = new string?[Capacity];

    public static (string Name, int Hash) Get(ReadOnlySpan<char> name)
    {
        var hash = MemberTable.ComputeHash(name);
        if (name.Length is 0 or > MaxLength)
            return (name.ToString(), hash);
        ref var entry = ref s_keys[hash & (Capacity - 1)];
        var cachedKey = entry;
        if (cachedKey is null || !name.SequenceEqual(cachedKey))
            entry = cachedKey = name.ToString();
        return (cachedKey, hash);
    }
}
