namespace Movra.Game;

/// <summary>
/// Holds most data of the client: server replies, table rows, arguments and events. It maps string keys to values of
/// any type and keeps their order. Dotted paths reach into nested trees and lists. Missing values are read from the
/// tree's prototype.
/// </summary>
public sealed partial class JsonTree : IDictionary<string, object?>, IResetable
{
    private MemberTable m_members;

    public JsonTree()
    {
    }

    /// <param name="capacity">The expected number of members.</param>
    public JsonTree(int capacity) => m_members.EnsureCapacity(capacity);

    internal JsonTree(ReadOnlySpan<MemberTable.Member> members) => m_members = new MemberTable(members);

    public int Count => m_members.Count;

    /// <summary>Whether the tree has no members of its own. Those of the prototype don't count.</summary>
    public bool IsEmpty => m_members.Count == 0;

    public bool IsReadOnly => m_frozen;

    public ICollection<string> Keys => GetKeys();

    public ICollection<object?> Values
    {
        get
        {
            var values = new List<object?>(m_members.Count);
            foreach (var (_, value) in this)
                values.Add(value);
            return values;
        }
    }

    /// <summary>The value with exactly this key in the tree or its prototypes, or null if there is none.</summary>
    public object? this[string key]
    {
        get
        {
            TryFind(key, out var value);
            return value;
        }
        set
        {
            CheckFrozen();
            m_members.Set(key, value, key);
        }
    }

    public List<string> GetKeys()
    {
        var keys = new List<string>(m_members.Count);
        foreach (var (key, _) in this)
            keys.Add(key);
        return keys;
    }

    /// <summary>Returns the tree's own keys, without those of the prototype.</summary>
    public string[] GetKeysArray()
    {
        var keys = new string[m_members.Count];
        var (index, member) = (0, -1);
        while (m_members.MoveNext(ref member, out var pair))
            keys[index++] = pair.Key;
        return keys;
    }

    /// <summary>Whether the tree or one of its prototypes has exactly this key.</summary>
    public bool ContainsKey(string key) => TryFind(key, out _);

    /// <summary>Searches only the tree's own members, not those of its prototypes.</summary>
    public bool TryGetValue(string key, out object? value) => m_members.TryGetValue(key, out value);

    public bool Contains(KeyValuePair<string, object?> item) =>
        m_members.TryGetValue(item.Key, out var value) && ReferenceEquals(value, item.Value);

    public void Add(string key, object? value)
    {
        CheckFrozen();
        m_members.Add(key, value);
    }

    public void Add(KeyValuePair<string, object?> item)
    {
        CheckFrozen(item.Key);
        m_members.Add(item.Key, item.Value);
    }

    public bool Remove(KeyValuePair<string, object?> item)
    {
        CheckFrozen();
        return m_members.TryGetValue(item.Key, out var value) && Equals(value, item.Value)
            && m_members.Remove(item.Key);
    }

    /// <summary>Removes the tree's own members and its prototype.</summary>
    public void Clear()
    {
        CheckFrozen();
        m_members.Clear();
        m_prototype = null;
    }

    public void CopyTo(KeyValuePair<string, object?>[] array, int index)
    {
        ArgumentNullException.ThrowIfNull(array);
        var remaining = Count;
        foreach (var pair in this)
        {
            if (remaining-- == 0)
                return;
            array[index++] = pair;
        }
    }

    /// <summary>Enumerates the tree's own members, then those that only its direct prototype has.</summary>
    public Enumerator GetEnumerator() => new(this);

    IEnumerator<KeyValuePair<string, object?>> IEnumerable<KeyValuePair<string, object?>>.GetEnumerator() =>
        GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private bool TryFind(string key, out object? value)
    {
        for (var tree = this; tree is not null; tree = tree.m_prototype)
        {
            if (tree.m_members.TryGetValue(key, out value))
                return true;
        }
        value = null;
        return false;
    }

    public struct Enumerator : IEnumerator<KeyValuePair<string, object?>>
    {
        private readonly JsonTree _tree;
        private JsonTree _currentTree;
        private KeyValuePair<string, object?> _current;
        private int _memberIndex = -1;
        private int _version;

        internal Enumerator(JsonTree tree)
        {
            _tree = _currentTree = tree;
            _version = tree.m_members.Version;
        }

        public readonly KeyValuePair<string, object?> Current => _current;

        readonly object IEnumerator.Current => Current;

        public bool MoveNext()
        {
            if (ReferenceEquals(_currentTree, _tree))
            {
                if (MoveNextInCurrentTree())
                    return true;
                if (_tree.m_prototype is not { } prototype)
                    return false;
                _currentTree = prototype;
                _memberIndex = -1;
                _version = prototype.m_members.Version;
            }
            while (MoveNextInCurrentTree())
            {
                if (!_tree.HaveOwnValue(_current.Key))
                    return true;
            }
            return false;
        }

        public readonly void Reset() => throw new NotSupportedException();

        public readonly void Dispose()
        {
        }

        private bool MoveNextInCurrentTree() => _version == _currentTree.m_members.Version
            ? _currentTree.m_members.MoveNext(ref _memberIndex, out _current)
            : throw new InvalidOperationException("members were added to the tree while it was enumerated");
    }
}
