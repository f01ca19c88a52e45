using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Movra.Engine;

public sealed partial class SceneObject
{
    /// <summary>Objects with at least this many components cache the results of component searches.</summary>
    private const int MinComponentsToCache = 8;

    /// <summary>The number of slots in the cache. It must be a power of two.</summary>
    private const int CacheSize = 64;

    /// <summary>The number of consecutive slots in which a type may be stored.</summary>
    private const int MaxProbes = 4;

    private readonly List<Component> _components = [];

    // Holds search results by requested type. A null component means that the object has none of this type.
    private (nint Type, Component? Component)[]? _lookupCache;

    /// <summary>The components, in the order in which they were added.</summary>
    public IReadOnlyList<Component> Components => _components;

    internal ReadOnlySpan<Component> ComponentSpan => CollectionsMarshal.AsSpan(_components);

    /// <summary>
    /// Adds a component. Before this method returns, <see cref="Component.OnCreated"/> has been called, and on an
    /// active object <see cref="Component.OnEnabled"/> as well.
    /// </summary>
    public T AddComponent<T>() where T : Component, new() => (T)AddComponent(new T());

    public Component AddComponent(Type type) => AddComponent((Component)Activator.CreateInstance(type)!);

    private Component AddComponent(Component component)
    {
        Attach(component);
        component.FinishCreation();
        return component;
    }

    /// <summary>Attaches a component without calling its hooks, so that its settings can be set first.</summary>
    internal void Attach(Component component)
    {
        component.Object = this;
        _components.Add(component);
        _lookupCache = null;
    }

    // Inlined, so that the type handle becomes a constant where the method is called.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public T? GetComponent<T>() where T : class =>
        TryGetCached(typeof(T).TypeHandle.Value, out var component) ? Unsafe.As<T?>(component) : Search<T>();

    /// <summary>
    /// Returns the first component of a type on this object. If there is none, throws an exception that names the type.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public T Need<T>() where T : class => GetComponent<T>() ?? throw CreateMissingException(typeof(T).Name);

    public T GetOrAddComponent<T>() where T : Component, new() => GetComponent<T>() ?? AddComponent<T>();

    public void GetComponents<T>(List<T> into) where T : class
    {
        foreach (var component in CollectionsMarshal.AsSpan(_components))
            if (component is T found)
                into.Add(found);
    }

    /// <summary>Returns the first component of a type on this object or its descendants, depth first.</summary>
    public T? GetComponentInChildren<T>(bool includeInactive = true) where T : class
    {
        if (IsBeingDestroyed || (!includeInactive && !ActiveInHierarchy))
            return null;
        if (GetComponent<T>() is { } component)
            return component;
        foreach (var child in ChildSpan)
            if (child.GetComponentInChildren<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    /// <summary>
    /// Returns the first component of a type on this object or its descendants. If there is none, throws an exception
    /// that names the type.
    /// </summary>
    public T NeedInChildren<T>() where T : class =>
        GetComponentInChildren<T>() ?? throw CreateMissingException($"{typeof(T).Name} on it or below");

    /// <summary>Returns all components of a type on this object and its descendants, depth first.</summary>
    public List<T> GetComponentsInChildren<T>(bool includeInactive = true) where T : class
    {
        var list = new List<T>();
        Collect(this);
        return list;

        void Collect(SceneObject o)
        {
            if (o.IsBeingDestroyed || (!includeInactive && !o.ActiveInHierarchy))
                return;
            o.GetComponents(list);
            foreach (var child in o.ChildSpan)
                Collect(child);
        }
    }

    /// <summary>Returns the first component of a type on this object or its ancestors.</summary>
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

    /// <summary>
    /// Calls the callable method of this name on each component of this object and its descendants that has one.
    /// </summary>
    public void BroadcastMessage(string method, object? argument = null)
    {
        SendMessage(method, argument);
        for (var i = 0; i < _children.Count; i++)
            _children[i].BroadcastMessage(method, argument);
    }

    private InvalidOperationException CreateMissingException(string description) => new($"{Path} has no {description}");

    internal void Detach(Component component)
    {
        _components.Remove(component);
        _lookupCache = null;
    }

    private bool TryGetCached(nint type, out Component? component)
    {
        if (_lookupCache is { } cache)
        {
            for (var i = 0; i < MaxProbes; i++)
            {
                ref var entry = ref cache[SlotOf(type, i)];
                if (entry.Type != type)
                    continue;
                component = entry.Component;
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
        if (_components.Count >= MinComponentsToCache)
            AddToCache(typeof(T).TypeHandle.Value, found as Component);
        return found;
    }

    private void AddToCache(nint type, Component? component)
    {
        _lookupCache ??= new (nint, Component?)[CacheSize];
        var probe = 0;
        while (probe < MaxProbes && _lookupCache[SlotOf(type, probe)].Type != 0)
            probe++;
        _lookupCache[SlotOf(type, probe % MaxProbes)] = (type, component);
    }

    private static int SlotOf(nint type, int probe) => ((int)(type >> 3) + probe) & (CacheSize - 1);

    private void DestroyComponents()
    {
        while (_components.Count > 0)
            _components[^1].DestroyCore();
    }
}
