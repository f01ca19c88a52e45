namespace Movra.Engine;

/// <summary>
/// Holds the objects of the loaded scene and those kept across scenes, and finds them by path, tag or component.
/// </summary>
public sealed class Scenes
{
    /// <summary>The name of a scene without objects, which always exists.</summary>
    public const string Empty = "Empty";

    private readonly Queue<SceneLoad> _loads = new();
    private readonly Dictionary<string, List<SceneObject>> _byTag = [];
    private readonly HashSet<SceneObject> _kept = new(ReferenceEqualityComparer.Instance);

    internal Scenes()
    {
    }

    /// <summary>The name of the scene that was loaded last.</summary>
    public string CurrentName { get; private set; } = "";

    /// <summary>The most recently requested scene while it is loading, or null.</summary>
    public SceneLoad? CurrentLoad { get; private set; }

    /// <summary>The objects at the top level, in order.</summary>
    public IReadOnlyList<SceneObject> Roots => RootList;

    internal List<SceneObject> RootList { get; } = [];

    /// <summary>
    /// Loads a scene in the background. At the start of a later frame, the scene replaces all objects that aren't kept
    /// across scenes. Its template is "scenes/" + name. If there is no such template, an error is logged and the scene
    /// is empty.
    /// </summary>
    public SceneLoad Load(string name)
    {
        CurrentLoad = new SceneLoad(name);
        _loads.Enqueue(CurrentLoad);
        return CurrentLoad;
    }

    /// <summary>Loads a scene before the method returns. Programs use this for their first scene.</summary>
    public void LoadNow(string name)
    {
        Load(name);
        while (_loads.Count > 0)
            EnterNext();
    }

    /// <summary>
    /// Finds an object by its path. A path that starts with a slash, such as "/a/b", starts at the top level. Any other
    /// path can start at any level, but the top level is searched first.
    /// </summary>
    public SceneObject? Find(string path)
    {
        var isAbsolute = path.StartsWith('/');
        var span = path.AsSpan().Trim('/');
        var slash = span.IndexOf('/');
        var first = slash < 0 ? span : span[..slash];
        var rest = slash < 0 ? [] : span[(slash + 1)..];
        foreach (var root in RootList)
        {
            if (root.IsBeingDestroyed)
                continue;
            if (first.SequenceEqual(root.Name) && root.Find(rest) is { } found)
                return found;
        }
        if (isAbsolute)
            return null;
        foreach (var root in RootList)
            if (!root.IsBeingDestroyed && root.FindDeep(path) is { } found)
                return found;
        return null;
    }

    /// <summary>Returns the active objects with a tag, in the order in which they were tagged.</summary>
    public List<SceneObject> FindAllWithTag(string tag)
    {
        var found = new List<SceneObject>();
        if (_byTag.TryGetValue(tag, out var tagged))
            foreach (var o in tagged)
                if (o.ActiveInHierarchy && !o.IsBeingDestroyed)
                    found.Add(o);
        return found;
    }

    public SceneObject? FindWithTag(string tag)
    {
        if (_byTag.TryGetValue(tag, out var tagged))
            foreach (var o in tagged)
                if (o.ActiveInHierarchy && !o.IsBeingDestroyed)
                    return o;
        return null;
    }

    /// <summary>Returns all components of a type on active objects, in the order of the scene tree.</summary>
    public List<T> FindAll<T>() where T : class
    {
        var found = new List<T>();
        foreach (var root in RootList)
            found.AddRange(root.GetComponentsInChildren<T>(includeInactive: false));
        return found;
    }

    /// <summary>Switches to the requested scenes that have been read, oldest request first.</summary>
    internal void EnterLoaded()
    {
        while (_loads.TryPeek(out var next) && next.IsRead)
            EnterNext();
    }

    internal void AddRoot(SceneObject o) => RootList.Add(o);

    internal void Keep(SceneObject o) => _kept.Add(o);

    internal void UpdateTag(SceneObject o, string from, string to)
    {
        if (from.Length > 0)
            _byTag.GetValueOrDefault(from)?.Remove(o);
        if (to.Length > 0)
        {
            if (!_byTag.TryGetValue(to, out var tagged))
                _byTag.Add(to, tagged = []);
            tagged.Add(o);
        }
    }

    internal void Unregister(SceneObject o, string tag)
    {
        UpdateTag(o, tag, "");
        _kept.Remove(o);
    }

    internal void DestroyObjectsNotKept()
    {
        foreach (var root in RootList.ToArray())
            if (!_kept.Contains(root))
                EngineObject.DestroyNow(root);
    }

    private void EnterNext()
    {
        var load = _loads.Dequeue();
        CurrentName = load.Name;
        load.Enter(this);
        if (ReferenceEquals(CurrentLoad, load))
            CurrentLoad = null;
    }

    internal void Clear()
    {
        foreach (var root in RootList.ToArray())
            EngineObject.DestroyNow(root);
    }
}
