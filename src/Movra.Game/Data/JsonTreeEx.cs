namespace Movra.Game;

public static class JsonTreeEx
{
    /// <summary>A sub-tree; empty when there is none.</summary>
    public static JsonTree SubTree(this JsonTree? tree, string path) => tree?.GetSubJsonTree(path) ?? JsonTree.Empty;

    /// <summary>The members that are trees, in their order.</summary>
    public static IEnumerable<(string Key, JsonTree Row)> SubTrees(this JsonTree? tree)
    {
        foreach (var (key, value) in tree ?? JsonTree.Empty)
            if (value is JsonTree row)
                yield return (key, row);
    }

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
