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
        var at = this;
        while (path.Length > 0)
        {
            var slash = path.IndexOf('/');
            var name = slash < 0 ? path : path[..slash];
            path = slash < 0 ? [] : path[(slash + 1)..];
            if (name.Length == 0)
                continue;
            if (at.FindChild(name) is not { } child)
                return null;
            at = child;
        }
        return at;
    }

    /// <summary>
    /// Returns the first descendant with this name or path. Direct children are checked first, then the descendants of
    /// each child in turn.
    /// </summary>
    public SceneObject? FindDeep(string path)
    {
        if (path.Length > 0 && Find(path) is { } direct)
            return direct;
        foreach (var child in ChildList)
            if (!child.IsDying && child.FindDeep(path) is { } found)
                return found;
        return null;
    }

    /// <summary>
    /// Searches like <see cref="FindDeep"/>, but allows further objects, such as rows and columns, between the steps of
    /// a path.
    /// </summary>
    public SceneObject? FindStepwise(string path)
    {
        var at = FindDeep(path);
        if (at is not null || !path.Contains('/'))
            return at;
        at = this;
        foreach (var name in path.Split('/'))
            at = at?.FindDeep(name);
        return at;
    }

    /// <summary>
    /// Returns a descendant that must exist, found like <see cref="FindStepwise"/>. If it is missing, the exception
    /// names it.
    /// </summary>
    public SceneObject Need(string path) => FindStepwise(path) ?? throw MissingException($"child \"{path}\"");

    /// <summary>The path from the top of the scene, for error messages.</summary>
    public string Path => Parent is { } parent ? parent.Path + "/" + Name : "/" + Name;

    private SceneObject? FindChild(ReadOnlySpan<char> name)
    {
        foreach (var child in ChildList)
            if (!child.IsDying && name.SequenceEqual(child.Name))
                return child;
        return null;
    }
}
