namespace Movra.Game;

// JSON text in and out.
public partial class JsonTree
{
    /// <summary>Reads an object; null when the text is no JSON object.</summary>
    public static JsonTree? Parse(string? text)
    {
        var tree = new JsonTree();
        return tree.SetJsonString(text) ? tree : null;
    }

    /// <summary>Replaces the own members by those of an object text; false, and no change, when it is none.</summary>
    public bool SetJsonString(string? text)
    {
        if ((m_isReceived ? ParseReceived(text) : Ostrel.TryDeserializeObject(text, out var value)
            ? value as JsonTree
            : null) is not { } tree)
            return false;
        m_members = tree.m_members;
        return true;
    }

    /// <summary>Stores whatever value the text holds at a path.</summary>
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
