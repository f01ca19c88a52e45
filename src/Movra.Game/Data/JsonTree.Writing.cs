namespace Movra.Game;

// Writes values by path. Creates the trees that are missing on the path, also in place of values that aren't trees.
public partial class JsonTree
{
    public void SetString(string path, string? value, bool oneKey = false)
    {
        CheckFrozen(path);
        Store(path, value, oneKey);
    }

    public void SetInt(string path, int value, bool onekey = false) => SetObject(path, value, onekey);

    public void SetUint(string path, uint value) => SetObject(path, value);

    public void SetInt64(string path, long value) => SetObject(path, value);

    public void SetFloat(string path, float value, bool oneKey = false) => SetObject(path, value, oneKey);

    public void SetBool(string path, bool value) => SetObject(path, value);

    public void SetTime(string path, DateTime value) => SetObject(path, value);

    public void SetEventCallback(string path, CsCallbackFunc? value) => SetObject(path, value);

    /// <summary>Stores the tree itself, not a copy. The setters for lists do the same.</summary>
    public void SetSubJsonTree(string path, JsonTree? value) => SetObject(path, value);

    public void SetStringList(string path, List<string>? value) => SetObject(path, value);

    public void SetIntList(string path, List<int>? value) => SetObject(path, value);

    public void SetFloatList(string path, List<float>? value) => SetObject(path, value);

    public void SetSubJsonTreeList(string path, List<JsonTree>? value) => SetObject(path, value);

    /// <summary>
    /// Stores any value. With <paramref name="onekey"/>, the whole path is used as a single key of this tree.
    /// </summary>
    public void SetObject(string path, object? value, bool onekey = false)
    {
        CheckFrozen();
        Store(path, value, onekey);
    }

    public void FastSetString(string key, string? value) => this[key] = value;

    public void FastSetInt(string key, int value) => this[key] = value;

    public void FastSetSubJsonTree(string key, JsonTree? value) => this[key] = value;

    /// <summary>Removes the value at a path. Like writing, this creates missing trees on the path.</summary>
    public bool Remove(string path)
    {
        CheckFrozen();
        var parent = GetOrCreateParent(path, out var key);
        parent.CheckFrozen();
        return parent.m_members.Remove(key);
    }

    private void Store(string path, object? value, bool oneKey)
    {
        if (oneKey || !path.Contains('.'))
        {
            m_members.Set(path, value, path);
            return;
        }
        var parent = GetOrCreateParent(path, out var key);
        parent.CheckFrozen();
        parent.m_members.Set(key, value);
    }

    private JsonTree GetOrCreateParent(string path, out ReadOnlySpan<char> key)
    {
        var parent = this;
        key = path;
        for (var dot = key.IndexOf('.'); dot >= 0; dot = key.IndexOf('.'))
        {
            parent = parent.GetOrCreateChild(key[..dot]);
            key = key[(dot + 1)..];
        }
        return parent;
    }

    // Returns the nested tree with this key, or creates it. A nested tree that belongs to a prototype isn't copied, so
    // writing to it affects all trees with this prototype.
    private JsonTree GetOrCreateChild(ReadOnlySpan<char> key)
    {
        for (var tree = this; tree is not null; tree = tree.m_prototype)
        {
            if (!tree.m_members.TryGetValue(key, out var value))
                continue;
            if (value is JsonTree child)
                return child;
            break;
        }
        CheckFrozen();
        var created = new JsonTree { m_isReceived = m_isReceived };
        m_members.Set(key, created);
        return created;
    }
}
