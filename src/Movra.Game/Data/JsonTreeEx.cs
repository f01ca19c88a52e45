namespace Movra.Game;

public static class JsonTreeEx
{
    /// <summary>The first pair of a tree; null when it has none.</summary>
    public static KeyValuePair<string, object?>? GetFirstPair(this JsonTree? tree)
    {
        if (tree is null)
            return null;
        foreach (var pair in tree)
            return pair;
        return null;
    }

    /// <summary>The sub-tree of a name, in the tree itself or in the first of its descendants that has one.</summary>
    public static JsonTree? GetJsonRecursive(this JsonTree? data, string name)
    {
        if (data is null || data.IsEmpty)
            return null;
        if (data.GetSubJsonTree(name) is { } found)
            return found;
        foreach (var (_, value) in data)
        {
            if (GetJsonRecursive(value as JsonTree, name) is { } deeper)
                return deeper;
        }
        return null;
    }
}
