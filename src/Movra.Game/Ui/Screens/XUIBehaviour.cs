namespace Movra.Game;

/// <summary>Base of the game's own widgets and screens: it finds the children that its code works with.</summary>
public abstract class XUIBehaviour : XSmartBehaviour
{
    private readonly Dictionary<string, SceneObject?> m_objectCache = [];

    public delegate void BoolDelegate(bool state);

    /// <summary>The generated binding of this object's name, if there is one.</summary>
    protected BaseSkin? mSkin { get; private set; }

    /// <summary>
    /// The panel depth that a screen has when it isn't raised: its template's, unless the constructor gives one.
    /// </summary>
    public int initDepth { get; internal set; }

    /// <summary>
    /// A child by name at any depth, or by an "a/b" path, between whose steps rows and columns may lie. It has to be
    /// there.
    /// </summary>
    public SceneObject xSubObject(string name) => FindChild(name) ?? Object.Need(name);

    /// <summary>A child by name at any depth, or by an "a/b" path that begins at any depth, if there is one.</summary>
    public SceneObject? FindChild(string name)
    {
        if (name.Contains('/'))
            return Object.FindSubObjectRecursive(name);
        if (m_objectCache.TryGetValue(name, out var known) && known != null && !known.IsDying)
            return known;
        return m_objectCache[name] = Object.FindSubObjectRecursive(name);
    }

    /// <summary>
    /// The first component of a kind on a child found as by <see cref="xSubObject"/>, or below it. It has to be there.
    /// </summary>
    public T xWidget<T>(string name) where T : class => xSubObject(name).NeedInChildren<T>();

    /// <summary>As <see cref="xWidget{T}"/>, for one that may be missing.</summary>
    public T? FindWidget<T>(string name) where T : class => FindChild(name)?.GetComponentInChildren<T>();

    public Button xButton(string name) => xWidget<Button>(name);

    public Label xLabel(string name) => xWidget<Label>(name);

    /// <summary>The components of a kind on the direct children whose names begin with a prefix.</summary>
    public static IEnumerable<T> xChildren<T>(SceneObject parent, string? prefix = null) where T : class
    {
        foreach (var child in xSubOjects(parent, prefix))
            if (child.GetComponent<T>() is { } found)
                yield return found;
    }

    /// <summary>The direct children whose names begin with a prefix.</summary>
    public static IEnumerable<SceneObject> xSubOjects(SceneObject parent, string? prefix = null) =>
        parent.GetSubObjects().Where(child => child.Name.StartsWith(prefix ?? "", StringComparison.Ordinal));

    /// <summary>Binds a class of child references, unless one is bound already.</summary>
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
