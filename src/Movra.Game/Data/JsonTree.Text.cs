namespace Movra.Game;

// Conversion from and to JSON text.
public partial class JsonTree
{
    /// <summary>Parses an object. Returns null if the text isn't a JSON object.</summary>
    public static JsonTree? Parse(string? text)
    {
        var tree = new JsonTree();
        return tree.SetJsonString(text) ? tree : null;
    }

    /// <summary>
    /// Replaces the tree's own members with those of a JSON object. If the text isn't a JSON object, returns false and
    /// changes nothing.
    /// </summary>
    public bool SetJsonString(string? text)
    {
        if ((m_isReceived ? ParseReceived(text) : Ostrel.TryDeserializeObject(text, out var value)
            ? value as JsonTree
            : null) is not { } tree)
            return false;
        m_members = tree.m_members;
        return true;
    }

    /// <summary>Parses a JSON value of any type and stores it at a path. Returns false if the value is null.</summary>
    public bool SetJsonString(string path, string? text)
    {
        CheckFrozen();
        if (Ostrel.DeserializeObject(text) is not { } value)
            return false;
        SetObject(path, value);
        return true;
    }

    public override string ToString() => Ostrel.SerializeObject(this) ?? "";
}
