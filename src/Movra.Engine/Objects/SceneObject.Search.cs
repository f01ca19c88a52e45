namespace Movra.Engine;

public sealed partial class SceneObject
{
    /// <summary>
    /// A descendant by name or "a/b" path, hidden ones included; the object itself for an empty path.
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
            if (at.Child(name) is not { } child)
                return null;
            at = child;
        }
        return at;
    }

    /// <summary>
    /// The first descendant of this name or path: direct children win, then each branch in order, depth first.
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
    /// As <see cref="FindDeep"/>, but other objects, like rows and columns, may lie between the steps of a path.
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

    /// <summary>As <see cref="FindStepwise"/>, for what has to be there: a missing one is named.</summary>
    public SceneObject Need(string path) => FindStepwise(path) ?? throw Lacks($"child \"{path}\"");

    /// <summary>The absolute path, for messages.</summary>
    public string Path => Parent is { } parent ? parent.Path + "/" + Name : "/" + Name;

    private SceneObject? Child(ReadOnlySpan<char> name)
    {
        foreach (var child in ChildList)
            if (!child.IsDying && name.SequenceEqual(child.Name))
                return child;
        return null;
    }
}
