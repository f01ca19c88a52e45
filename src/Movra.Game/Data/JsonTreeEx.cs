namespace Movra.Game;

public static class JsonTreeEx
{
    /// <summary>Returns a nested tree, or an empty one if it doesn't exist.</summary>
    public static JsonTree SubTree(this JsonTree? tree, string path) => tree?.GetSubJsonTree(path) ?? JsonTree.Empty;

    /// <summary>Returns the members whose values are trees, in order.</summary>
    public static IEnumerable<(string Key, JsonTree Row)> SubTrees(this JsonTree? tree)
    {
        foreach (var (key, value) in tree ?? JsonTree.Empty)
            if (value is JsonTree row)
                yield return (key, row);
    }

    /// <summary>Returns the first member of a tree, or null if it is empty.</summary>
    public static KeyValuePair<string, object?>? GetFirstPair(this JsonTree? tree)
    {
        if (tree is null)
            return null;
        foreach (var pair in tree)
            return pair;
        return null;
    }

    /// <summary>
    /// Returns the nested tree with the given name from the tree itself or, depth first, from its descendants.
    /// </summary>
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
