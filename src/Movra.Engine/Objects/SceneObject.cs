using System.Runtime.InteropServices;

namespace Movra.Engine;

/// <summary>A node of the scene tree. It has a name, a transform, and components that determine what it does.</summary>
public sealed partial class SceneObject : EngineObject
{
    private readonly List<SceneObject> _children = [];
    private int _layer;
    private string _tag = "";
    private bool _dying;

    public SceneObject(string name = "", SceneObject? parent = null)
    {
        Name = name;
        Transform = new Transform(this);
        Scenes = GameHost.Current.Scenes;
        if (parent != null)
        {
            Parent = parent;
            parent._children.Add(this);
            _layer = parent._layer;
            ActiveInHierarchy = parent.ActiveInHierarchy;
            Transform.Invalidate();
        }
        else
        {
            Scenes.AddRoot(this);
            ActiveInHierarchy = true;
        }
    }

    public Transform Transform { get; }

    /// <summary>The scene tree that this object belongs to.</summary>
    internal Scenes Scenes { get; }

    public SceneObject? Parent { get; private set; }

    public int ChildCount => _children.Count;

    internal ReadOnlySpan<SceneObject> ChildSpan => CollectionsMarshal.AsSpan(_children);

    /// <summary>
    /// The direct children, in order. Copy this list before a loop that adds, moves or removes children.
    /// </summary>
    public IReadOnlyList<SceneObject> Children => _children;

    /// <summary>
    /// Whether the object itself is active. It only takes part in the scene if its ancestors are active too: see <see
    /// cref="ActiveInHierarchy"/>.
    /// </summary>
    public bool ActiveSelf { get; private set; } = true;

    /// <summary>Whether this object and all its ancestors are active.</summary>
    public bool ActiveInHierarchy { get; private set; }

    /// <summary>
    /// Whether the object has been destroyed or will be at the end of this frame. Searches and layouts ignore such
    /// objects.
    /// </summary>
    public bool IsBeingDestroyed => _dying || IsDestroyed;

    public int Layer
    {
        get => _layer;
        set
        {
            if (_layer == value)
                return;
            _layer = value;
            foreach (var component in CollectionsMarshal.AsSpan(_components))
                component.OnLayerChanged();
        }
    }

    public string Tag
    {
        get => _tag;
        set
        {
            if (_tag == value)
                return;
            Scenes.UpdateTag(this, _tag, value);
            _tag = value;
        }
    }

    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            var siblings = Siblings;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            NotifyChildrenChanged(Parent);
        }
    }

    private List<SceneObject> Siblings => Parent is { } parent ? parent._children : Scenes.RootList;

    public void SetActive(bool active)
    {
        if (ActiveSelf == active)
            return;
        ActiveSelf = active;
        UpdateActiveInHierarchy(Parent is not { } parent || parent.ActiveInHierarchy);
        NotifyChildrenChanged(Parent);
    }

    /// <summary>Sets the initial state of a new object without calling any hooks.</summary>
    internal void SetInitialState(bool active, int layer, string tag)
    {
        ActiveSelf = active;
        ActiveInHierarchy &= active;
        _layer = layer;
        if (tag.Length > 0)
            Tag = tag;
    }

    /// <summary>
    /// Moves the object to another parent, or to the top level of the scene. Keeps its transform in the world or, if
    /// <paramref name="keepWorld"/> is false, its local transform.
    /// </summary>
    public void SetParent(SceneObject? parent, bool keepWorld = true)
    {
        if (IsDestroyed || (parent is { } p && (p == this || p.IsDescendantOf(this))))
            return;
        if (ReferenceEquals(Parent, parent))
            return;
        var (position, rotation, scale) = (Transform.Position, Transform.Rotation, Transform.WorldScale);
        var formerParent = Parent;
        Siblings.Remove(this);
        Parent = parent;
        Siblings.Add(this);
        Transform.Invalidate();
        if (keepWorld)
        {
            var parentScale = parent is null ? System.Numerics.Vector3.One : parent.Transform.WorldScale;
            Transform.LocalScale =
                new(Ratio(scale.X, parentScale.X), Ratio(scale.Y, parentScale.Y), Ratio(scale.Z, parentScale.Z));
            Transform.Position = position;
            Transform.Rotation = rotation;
        }
        UpdateActiveInHierarchy(parent is null || parent.ActiveInHierarchy);
        NotifyChildrenChanged(formerParent);
        NotifyChildrenChanged(parent);
        NotifyHierarchyChanged();

        static float Ratio(float childScale, float parentScale) =>
            parentScale == 0 ? childScale : childScale / parentScale;
    }

    public bool IsDescendantOf(SceneObject ancestor)
    {
        for (var o = Parent; o is not null; o = o.Parent)
            if (ReferenceEquals(o, ancestor))
                return true;
        return false;
    }

    public void SetLayerRecursively(int layer)
    {
        Layer = layer;
        foreach (var child in ChildSpan)
            child.SetLayerRecursively(layer);
    }

    /// <summary>Moves the object to the top level of the scene, and keeps it when another scene is loaded.</summary>
    public void KeepAcrossScenes()
    {
        SetParent(null);
        Scenes.Keep(this);
    }

    internal override void OnDestroyScheduled()
    {
        if (_dying)
            return;
        _dying = true;
        NotifyChildrenChanged(Parent);
    }

    internal override void DestroyCore()
    {
        if (IsDestroyed)
            return;
        _dying = true;
        if (ActiveInHierarchy)
            UpdateActiveInHierarchy(false);
        while (_children.Count > 0)
            _children[^1].DestroyCore();
        DestroyComponents();
        Siblings.Remove(this);
        Scenes.Unregister(this, _tag);
        NotifyChildrenChanged(Parent);
        base.DestroyCore();
    }

    private void UpdateActiveInHierarchy(bool parentActive)
    {
        var active = parentActive && ActiveSelf;
        if (active == ActiveInHierarchy)
            return;
        ActiveInHierarchy = active;
        // Uses indexes, because the hooks may add and remove components and children.
        for (var i = 0; i < _components.Count; i++)
            _components[i].UpdateIsRunning();
        // Reads ActiveInHierarchy again for each child, because a hook may have changed it.
        for (var i = 0; i < _children.Count; i++)
            _children[i].UpdateActiveInHierarchy(ActiveInHierarchy);
    }

    internal static void NotifyChildrenChanged(SceneObject? parent)
    {
        if (parent is null || parent.IsDestroyed)
            return;
        for (var i = 0; i < parent._components.Count; i++)
            parent._components[i].OnChildrenChanged();
    }

    private void NotifyHierarchyChanged()
    {
        for (var i = 0; i < _components.Count; i++)
            _components[i].OnParentChanged();
        for (var i = 0; i < _children.Count; i++)
            _children[i].NotifyHierarchyChanged();
    }
}
