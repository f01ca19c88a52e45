namespace Movra.Engine;

public sealed partial class SceneObject
{
    /// <summary>
    /// Returns the child with this name, or the descendant at a path such as "a/b". Inactive objects are found too. An
    /// empty path returns the object itself.
    /// </summary>
    public SceneObject? Find(string path) => Find(path.AsSpan());

    public SceneObject? Find(ReadOnlySpan<char> path)
    {
        var current = this;
        while (path.Length > 0)
        {
            var slash = path.IndexOf('/');
            var name = slash < 0 ? path : path[..slash];
            path = slash < 0 ? [] : path[(slash + 1)..];
            if (name.Length == 0)
                continue;
            if (current.FindChild(name) is not { } child)
                return null;
            current = child;
        }
        return current;
    }

    /// <summary>
    /// Returns the first descendant with this name or path. Direct children are checked first, then the descendants of
    /// each child in turn.
    /// </summary>
    public SceneObject? FindDeep(string path)
    {
        if (path.Length > 0 && Find(path) is { } direct)
            return direct;
        foreach (var child in ChildSpan)
            if (!child.IsBeingDestroyed && child.FindDeep(path) is { } found)
                return found;
        return null;
    }

    /// <summary>
    /// Returns the descendant at a path such as "list/name". Unlike <see cref="FindDeep"/>, this also works if other
    /// objects lie between "list" and "name".
    /// </summary>
    public SceneObject? FindStepwise(string path)
    {
        var found = FindDeep(path);
        if (found is not null || !path.Contains('/'))
            return found;
        found = this;
        foreach (var name in path.Split('/'))
            found = found?.FindDeep(name);
        return found;
    }

    /// <summary>
    /// Returns the descendant that <see cref="FindStepwise"/> finds, or throws an exception that contains the path.
    /// </summary>
    public SceneObject Need(string path) => FindStepwise(path) ?? throw CreateMissingException($"child \"{path}\"");

    /// <summary>The path from the top of the scene, for error messages.</summary>
    public string Path => Parent is { } parent ? parent.Path + "/" + Name : "/" + Name;

    private SceneObject? FindChild(ReadOnlySpan<char> name)
    {
        foreach (var child in ChildSpan)
            if (!child.IsBeingDestroyed && name.SequenceEqual(child.Name))
                return child;
        return null;
    }
}
