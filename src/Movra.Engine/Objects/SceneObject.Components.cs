using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Movra.Engine;

public sealed partial class SceneObject
{
    /// <summary>From so many components on, what was looked for is kept.</summary>
    private const int MinToCache = 8;

    /// <summary>For how much is kept: a power of two.</summary>
    private const int CacheSize = 64;

    /// <summary>In how many places from its own on something may be.</summary>
    private const int MaxProbes = 4;

    private readonly List<Component> _components = [];

    // By the type that was asked for; a null component is one that isn't there.
    private (nint Type, Component? Component)[]? _lookupCache;

    /// <summary>The components in order of adding.</summary>
    public IReadOnlyList<Component> Components => _components;

    internal ReadOnlySpan<Component> ComponentList => CollectionsMarshal.AsSpan(_components);

    /// <summary>
    /// Adds a component. Its creation hook, and on an active object its enable hook, have run when this returns.
    /// </summary>
    public T AddComponent<T>() where T : Component, new() => (T)AddComponent(new T());

    public Component AddComponent(Type type) => AddComponent((Component)Activator.CreateInstance(type)!);

    private Component AddComponent(Component component)
    {
        Attach(component);
        component.Wake();
        return component;
    }

    /// <summary>Puts a component on without waking it, so that its fields can be set first.</summary>
    internal void Attach(Component component)
    {
        component.Object = this;
        _components.Add(component);
        _lookupCache = null;
    }

    // Inlined, the type is a constant.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public T? GetComponent<T>() where T : class =>
        TryGetCached(typeof(T).TypeHandle.Value, out var component) ? Unsafe.As<T?>(component) : Search<T>();

    /// <summary>As <see cref="GetComponent{T}"/>, for what has to be there: a missing one is named.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public T Need<T>() where T : class => GetComponent<T>() ?? throw Lacks(typeof(T).Name);

    public T GetOrAddComponent<T>() where T : Component, new() => GetComponent<T>() ?? AddComponent<T>();

    public void GetComponents<T>(List<T> into) where T : class
    {
        foreach (var component in CollectionsMarshal.AsSpan(_components))
            if (component is T found)
                into.Add(found);
    }

    /// <summary>The first component of a kind on this object or below it, depth first.</summary>
    public T? GetComponentInChildren<T>(bool includeInactive = true) where T : class
    {
        if (IsDying || (!includeInactive && !ActiveInHierarchy))
            return null;
        if (GetComponent<T>() is { } own)
            return own;
        foreach (var child in ChildList)
            if (child.GetComponentInChildren<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    /// <summary>As <see cref="GetComponentInChildren{T}"/>, for what has to be there.</summary>
    public T NeedInChildren<T>() where T : class =>
        GetComponentInChildren<T>() ?? throw Lacks($"{typeof(T).Name} on it or below");

    /// <summary>All components of a kind on this object and below it, depth first.</summary>
    public List<T> GetComponentsInChildren<T>(bool includeInactive = true) where T : class
    {
        var list = new List<T>();
        Collect(this);
        return list;

        void Collect(SceneObject o)
        {
            if (o.IsDying || (!includeInactive && !o.ActiveInHierarchy))
                return;
            o.GetComponents(list);
            foreach (var child in o.ChildList)
                Collect(child);
        }
    }

    /// <summary>The first component of a kind on this object or above it.</summary>
    public T? GetComponentInParent<T>() where T : class
    {
        for (var o = this; o is not null; o = o.Parent)
            if (o.GetComponent<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>
    /// Calls the <see cref="CallableAttribute">callable</see> method of this name on each component that has one.
    /// </summary>
    public void SendMessage(string method, object? argument = null)
    {
        for (var i = 0; i < _components.Count; i++)
            _components[i].TryCall(method, argument);
    }

    /// <summary>As <see cref="SendMessage"/>, for this object and all below it.</summary>
    public void BroadcastMessage(string method, object? argument = null)
    {
        SendMessage(method, argument);
        for (var i = 0; i < _children.Count; i++)
            _children[i].BroadcastMessage(method, argument);
    }

    private InvalidOperationException Lacks(string what) => new($"{Path} has no {what}");

    internal void Detach(Component component)
    {
        _components.Remove(component);
        _lookupCache = null;
    }

    private bool TryGetCached(nint type, out Component? component)
    {
        if (_lookupCache is { } found)
        {
            for (var i = 0; i < MaxProbes; i++)
            {
                ref var kept = ref found[PlaceOf(type, i)];
                if (kept.Type != type)
                    continue;
                component = kept.Component;
                return true;
            }
        }
        component = null;
        return false;
    }

    private T? Search<T>() where T : class
    {
        T? found = null;
        foreach (var component in CollectionsMarshal.AsSpan(_components))
            if ((found = component as T) is not null)
                break;
        if (_components.Count >= MinToCache)
            Keep(typeof(T).TypeHandle.Value, found as Component);
        return found;
    }

    private void Keep(nint type, Component? component)
    {
        _lookupCache ??= new (nint, Component?)[CacheSize];
        var free = 0;
        while (free < MaxProbes && _lookupCache[PlaceOf(type, free)].Type != 0)
            free++;
        _lookupCache[PlaceOf(type, free % MaxProbes)] = (type, component);
    }

    private static int PlaceOf(nint type, int next) => ((int)(type >> 3) + next) & (CacheSize - 1);

    private void DestroyComponents()
    {
        while (_components.Count > 0)
            _components[^1].DestroyCore();
    }
}
