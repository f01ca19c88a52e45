namespace Movra.Game;

// Prototypes, freezing, the pool, copies and merges.
public partial class JsonTree
{
    private static readonly SimplePool<JsonTree> s_jsonPool = new();

    private bool m_frozen;
    private HashSet<string>? m_frozenKeys;
    private JsonTree? m_prototype;
    private bool isEmpty;

    /// <summary>The shared tree without members; it refuses every write.</summary>
    public static JsonTree Empty { get; } = new() { m_frozen = true, isEmpty = true };

    /// <summary>The tree that supplies what this one lacks.</summary>
    public JsonTree? prototype
    {
        get => m_prototype;
        set
        {
            if (!ReferenceEquals(value, this))
                m_prototype = value;
        }
    }

    /// <summary>A frozen tree refuses every write.</summary>
    public bool frozen
    {
        get => m_frozen;
        set => m_frozen = value || isEmpty;
    }

    /// <summary>
    /// A tree from the pool; give it back with <see cref="FreeJsonTree"/> once nobody holds it any more.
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

    /// <summary>A tree of alternating paths and values.</summary>
    public static JsonTree Create(params ReadOnlySpan<object?> arguments)
    {
        var tree = AllocateJsonTree();
        if (arguments.Length > 8)
            tree.m_members.Reserve(arguments.Length / 2 + 1);
        for (var i = 0; i + 1 < arguments.Length; i += 2)
            tree.SetObject((string)arguments[i]!, arguments[i + 1]);
        return tree;
    }

    /// <summary>Makes <see cref="SetString"/> refuse one path for good.</summary>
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
    /// A deep copy as the tree's JSON text gives it: numbers widen, objects that have no text are lost. The prototype
    /// is shared.
    /// </summary>
    public JsonTree Clone()
    {
        var shared = m_prototype;
        m_prototype = null;
        var copy = new JsonTree { m_isReceived = m_isReceived };
        try
        {
            copy.SetJsonString(ToString());
        }
        finally
        {
            m_prototype = shared;
        }
        copy.m_prototype = shared;
        return copy;
    }

    /// <summary>Takes over the other tree's members by path; nested trees and lists are shared afterwards.</summary>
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

    /// <summary>Takes over the other tree's own members, and nothing of its prototype.</summary>
    public void MergeOwn(JsonTree other)
    {
        m_isReceived |= other.m_isReceived;
        var member = -1;
        while (other.m_members.MoveNext(ref member, out var pair))
            this[pair.Key] = pair.Value;
    }

    /// <summary>Lays the other tree over this one, tree into tree. Frozen trees are overlaid too.</summary>
    public void Replace(JsonTree other)
    {
        foreach (var (key, value) in other)
        {
            m_members.TryGetValue(key, out var own);
            if (own is JsonTree base_ && value is JsonTree overlay)
                base_.Replace(overlay);
            else if (own is null || !own.Equals(value))
                m_members.Set(key, value, key);
        }
    }
}
