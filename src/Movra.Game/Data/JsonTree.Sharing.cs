namespace Movra.Game;

// Prototypes, freezing, pooling, copying and merging of trees.
public partial class JsonTree
{
    private static readonly SimplePool<JsonTree> s_jsonPool = new();

    private bool m_frozen;
    private HashSet<string>? m_frozenKeys;
    private JsonTree? m_prototype;
    private bool isEmpty;

    /// <summary>A shared, empty tree that can't be changed.</summary>
    public static JsonTree Empty { get; } = new() { m_frozen = true, isEmpty = true };

    /// <summary>The tree from which missing values are read.</summary>
    public JsonTree? prototype
    {
        get => m_prototype;
        set
        {
            if (!ReferenceEquals(value, this))
                m_prototype = value;
        }
    }

    /// <summary>Whether setting or removing members throws an exception.</summary>
    public bool frozen
    {
        get => m_frozen;
        set => m_frozen = value || isEmpty;
    }

    /// <summary>
    /// Returns a tree from the pool. Pass it to <see cref="FreeJsonTree"/> once nothing refers to it any more.
    /// </summary>
    public static JsonTree AllocateJsonTree()
    {
        var tree = s_jsonPool.Allocate();
        tree.frozen = false;
        return tree;
    }

    public static void FreeJsonTree(JsonTree tree)
    {
        s_jsonPool.Free(tree);
        tree.frozen = true;
    }

    /// <summary>Creates a tree from alternating paths and values.</summary>
    public static JsonTree Create(params ReadOnlySpan<object?> arguments)
    {
        var tree = AllocateJsonTree();
        if (arguments.Length > 8)
            tree.m_members.EnsureCapacity(arguments.Length / 2 + 1);
        for (var i = 0; i + 1 < arguments.Length; i += 2)
            tree.SetObject((string)arguments[i]!, arguments[i + 1]);
        return tree;
    }

    /// <summary>From now on, <see cref="SetString"/> throws an exception for this path.</summary>
    public void FreezeKey(string path) => (m_frozenKeys ??= []).Add(path);

    public void CheckFrozen(string path = "")
    {
        if (m_frozen)
            throw new InvalidOperationException("jsontree is frozen!");
        if (path != "")
            CheckKeyFrozen(path);
    }

    public void CheckKeyFrozen(string path)
    {
        if (m_frozenKeys is not null && m_frozenKeys.Contains(path))
            throw new InvalidOperationException(path + " is frozen!");
    }

    public void Reset()
    {
        Clear();
        m_isReceived = false;
    }

    /// <summary>
    /// Returns a deep copy, converted to JSON text and back: numbers become long or double, and objects that JSON can't
    /// express are lost. Both trees share the prototype.
    /// </summary>
    public JsonTree Clone()
    {
        var prototype = m_prototype;
        m_prototype = null;
        var copy = new JsonTree { m_isReceived = m_isReceived };
        try
        {
            copy.SetJsonString(ToString());
        }
        finally
        {
            m_prototype = prototype;
        }
        copy.m_prototype = prototype;
        return copy;
    }

    /// <summary>
    /// Sets all values of the other tree in this one. A key with dots is used as a path. Nested trees and lists aren't
    /// copied, so both trees then share them.
    /// </summary>
    public void Merge(JsonTree other)
    {
        if (ReferenceEquals(other, this))
        {
            Log.Error("error JsonTree is same");
            return;
        }
        m_isReceived |= other.m_isReceived;
        foreach (var (key, value) in other)
            SetObject(key, value);
    }

    /// <summary>Copies the other tree's own members to this tree, but not those of its prototype.</summary>
    public void MergeOwn(JsonTree other)
    {
        m_isReceived |= other.m_isReceived;
        var member = -1;
        while (other.m_members.MoveNext(ref member, out var pair))
            this[pair.Key] = pair.Value;
    }

    /// <summary>Merges the other tree into this one, including nested trees. This changes frozen trees too.</summary>
    public void Replace(JsonTree other)
    {
        foreach (var (key, value) in other)
        {
            m_members.TryGetValue(key, out var existing);
            if (existing is JsonTree target && value is JsonTree overlay)
                target.Replace(overlay);
            else if (existing is null || !existing.Equals(value))
                m_members.Set(key, value, key);
        }
    }
}
