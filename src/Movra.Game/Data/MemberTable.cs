using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Movra.Game;

/// <summary>
/// The members of a <see cref="JsonTree"/>, in a stable order. A new member takes the slot of the member removed last,
/// or is added at the end. Small tables are searched without an index, because most trees have few members.
/// </summary>
internal struct MemberTable
{
    private const int MaxMembersWithoutIndex = 8;

    private Member[]? _members;
    private int[]? _buckets;
    private int _used;
    private int _freeCount;
    private int _firstFree;

    /// <summary>
    /// Creates a table with the given members in their order. If a key is repeated, its last value is kept.
    /// </summary>
    public MemberTable(ReadOnlySpan<Member> members)
    {
        if (members.Length <= MaxMembersWithoutIndex && !HasRepeatedHash(members))
        {
            _members = members.ToArray();
            _used = members.Length;
            return;
        }
        _members = new Member[members.Length];
        if (members.Length > MaxMembersWithoutIndex)
            _buckets = new int[BucketCount(members.Length)];
        foreach (ref readonly var member in members)
        {
            if (FindIndex(member.Key, member.Hash) is var existing and >= 0)
                _members[existing].Value = member.Value;
            else
                Append(member.Key!, member.Hash, member.Value);
        }
    }

    public readonly int Count => _used - _freeCount;

    /// <summary>Changes whenever a member is added.</summary>
    public int Version { get; private set; }

    /// <summary>Allocates space for the given number of members if the table is still unused.</summary>
    public void EnsureCapacity(int count)
    {
        if (_members is null)
            Resize(count);
    }

    public readonly bool TryGetValue(ReadOnlySpan<char> key, out object? value)
    {
        var index = FindIndex(key, ComputeHash(key));
        value = index < 0 ? null : _members![index].Value;
        return index >= 0;
    }

    /// <summary>Returns the value of a key, or null if there is none. The caller provides the key's hash.</summary>
    public readonly object? FindValue(string key, int hash) =>
        FindIndex(key, hash) is var index and >= 0 ? _members![index].Value : null;

    /// <summary>
    /// Stores a value under a key. For a new key, <paramref name="newKey"/> is stored as the key if given, otherwise a
    /// new string is created.
    /// </summary>
    public void Set(ReadOnlySpan<char> key, object? value, string? newKey = null)
    {
        var hash = ComputeHash(key);
        if (FindIndex(key, hash) is var existing and >= 0)
            _members![existing].Value = value;
        else
            Insert(newKey ?? key.ToString(), hash, value);
    }

    public void Add(string key, object? value)
    {
        var hash = ComputeHash(key);
        if (FindIndex(key, hash) >= 0)
            throw new ArgumentException($"there is a member \"{key}\" already");
        Insert(key, hash, value);
    }

    public bool Remove(ReadOnlySpan<char> key)
    {
        var index = FindIndex(key, ComputeHash(key));
        if (index < 0)
            return false;
        ref var member = ref _members![index];
        if (_buckets is not null)
            Unlink(index, member);
        member = new Member { Next = _firstFree };
        _firstFree = index;
        _freeCount++;
        return true;
    }

    public void Clear()
    {
        _members.AsSpan(0, _used).Clear();
        _buckets.AsSpan().Clear();
        _used = _freeCount = 0;
    }

    /// <summary>Advances the index to the next member, and returns false after the last one. Start with -1.</summary>
    public readonly bool MoveNext(ref int index, out KeyValuePair<string, object?> pair)
    {
        while (++index < _used)
        {
            ref var member = ref _members![index];
            if (member.Key is null)
                continue;
            pair = new(member.Key, member.Value);
            return true;
        }
        pair = default;
        return false;
    }

    /// <summary>
    /// Returns the hash of a key. Reads four characters at a time, because searches spend most of their time here.
    /// </summary>
    public static int ComputeHash(ReadOnlySpan<char> key)
    {
        var hash = (ulong)key.Length;
        for (; key.Length > 4; key = key[4..])
            hash = Mixed(hash, MemoryMarshal.Read<ulong>(MemoryMarshal.AsBytes(key)));
        var lastCharacters = 0ul;
        foreach (var c in key)
            lastCharacters = lastCharacters << 16 | c;
        return (int)(Mixed(hash, lastCharacters) >> 32);

        static ulong Mixed(ulong hash, ulong characters) =>
            (ulong.RotateLeft(hash, 23) ^ characters) * 0x9E3779B97F4A7C15;
    }

    private static bool HasRepeatedHash(ReadOnlySpan<Member> members)
    {
        for (var i = 1; i < members.Length; i++)
        {
            for (var k = 0; k < i; k++)
            {
                if (members[i].Hash == members[k].Hash)
                    return true;
            }
        }
        return false;
    }

    // Compiles this method at run time instead of ahead of time, which makes it twice as fast. Every read of a tree
    // calls it.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private readonly int FindIndex(ReadOnlySpan<char> key, int hash)
    {
        if (_buckets is null)
        {
            for (var i = 0; i < _used; i++)
            {
                if (_members![i].Hash == hash && IsKey(i, key))
                    return i;
            }
            return -1;
        }
        var index = _buckets[hash & (_buckets.Length - 1)] - 1;
        while (index >= 0 && !(_members![index].Hash == hash && IsKey(index, key)))
            index = _members[index].Next;
        return index;
    }

    private readonly bool IsKey(int index, ReadOnlySpan<char> key) =>
        _members![index].Key is { } storedKey && key.SequenceEqual(storedKey);

    private void Insert(string key, int hash, object? value)
    {
        Version++;
        if (_freeCount > 0)
        {
            var slot = _firstFree;
            _firstFree = _members![slot].Next;
            _freeCount--;
            SetMember(slot, key, hash, value);
            return;
        }
        if (_used == (_members?.Length ?? 0))
            Resize(Math.Max(4, _used * 2));
        Append(key, hash, value);
    }

    private void Append(string key, int hash, object? value) => SetMember(_used++, key, hash, value);

    private readonly void SetMember(int index, string key, int hash, object? value)
    {
        _members![index] = new Member { Key = key, Hash = hash, Value = value };
        if (_buckets is not null)
            Link(index);
    }

    private readonly void Link(int index)
    {
        ref var first = ref _buckets![_members![index].Hash & (_buckets.Length - 1)];
        _members[index].Next = first - 1;
        first = index + 1;
    }

    private readonly void Unlink(int index, in Member member)
    {
        ref var first = ref _buckets![member.Hash & (_buckets.Length - 1)];
        if (first - 1 == index)
        {
            first = member.Next + 1;
            return;
        }
        var previous = first - 1;
        while (_members![previous].Next != index)
            previous = _members[previous].Next;
        _members[previous].Next = member.Next;
    }

    private void Resize(int count)
    {
        Array.Resize(ref _members, count);
        if (_members.Length <= MaxMembersWithoutIndex)
            return;
        _buckets = new int[BucketCount(_members.Length)];
        for (var i = 0; i < _used; i++)
            Link(i);
    }

    private static int BucketCount(int members) => (int)BitOperations.RoundUpToPowerOf2((uint)members);

    public struct Member
    {
        public string? Key;
        public object? Value;
        public int Hash;
        public int Next;
    }
}
