namespace Movra.Game;

/// <summary>
/// Base class of the game's own widgets and screens. It finds the child objects that their code uses.
/// </summary>
public abstract class XUIBehaviour : XSmartBehaviour
{
    private readonly Dictionary<string, SceneObject?> m_objectCache = [];

    public delegate void BoolDelegate(bool state);

    /// <summary>The generated object with typed references to this object's children; null if there is none.</summary>
    protected BaseSkin? mSkin { get; private set; }

    /// <summary>
    /// The depth of a screen's panel while the screen isn't raised. It comes from the template, unless the constructor
    /// sets it.
    /// </summary>
    public int initDepth { get; internal set; }

    /// <summary>
    /// Returns a descendant by its name or by a path such as "a/b". Other objects may lie between "a" and "b". Throws
    /// an exception if there is no such descendant.
    /// </summary>
    public SceneObject xSubObject(string name) => FindChild(name) ?? Object.Need(name);

    /// <summary>
    /// Returns a descendant by its name or by a path such as "a/b", in which "b" is a direct child of "a". Returns null
    /// if there is no such descendant.
    /// </summary>
    public SceneObject? FindChild(string name)
    {
        if (name.Contains('/'))
            return Object.FindSubObjectRecursive(name);
        if (m_objectCache.TryGetValue(name, out var cachedObject) && cachedObject != null
            && !cachedObject.IsBeingDestroyed)
            return cachedObject;
        return m_objectCache[name] = Object.FindSubObjectRecursive(name);
    }

    /// <summary>
    /// Returns the first component of a type on or below the child that <see cref="xSubObject"/> finds. Throws an
    /// exception if there is none.
    /// </summary>
    public T xWidget<T>(string name) where T : class => xSubObject(name).NeedInChildren<T>();

    /// <summary>Like <see cref="xWidget{T}"/>, but returns null if there is no such child or component.</summary>
    public T? FindWidget<T>(string name) where T : class => FindChild(name)?.GetComponentInChildren<T>();

    public Button xButton(string name) => xWidget<Button>(name);

    public Label xLabel(string name) => xWidget<Label>(name);

    /// <summary>Returns the components of a type on the direct children whose names begin with a prefix.</summary>
    public static IEnumerable<T> xChildren<T>(SceneObject parent, string? prefix = null) where T : class
    {
        foreach (var child in xSubOjects(parent, prefix))
            if (child.GetComponent<T>() is { } found)
                yield return found;
    }

    /// <summary>Returns the direct children whose names begin with a prefix.</summary>
    public static IEnumerable<SceneObject> xSubOjects(SceneObject parent, string? prefix = null) =>
        parent.GetSubObjects().Where(child => child.Name.StartsWith(prefix ?? "", StringComparison.Ordinal));

    /// <summary>Creates the object with typed references to the children, unless there is one already.</summary>
    public void InitSkin<T>() where T : BaseSkin, new()
    {
        if (mSkin is null)
            Bind(new T());
    }

    protected override void OnStart()
    {
        if (UIRegistry.CreateSkin(Object.Name) is { } skin)
            Bind(skin);
    }

    private void Bind(BaseSkin skin)
    {
        mSkin = skin;
        skin.OnStart(this);
    }
}
