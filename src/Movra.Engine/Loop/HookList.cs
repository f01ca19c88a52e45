namespace Movra.Engine;

/// <summary>
/// Calls a certain hook, such as <see cref="Component.OnFrame"/>, on all running components that override it, in the
/// order in which they were enabled. Components added during the calls are first called the next time. Removed
/// components are skipped immediately.
/// </summary>
internal sealed class HookList
{
    private readonly List<Component?> _components = [];
    private readonly Dictionary<Component, int> _indexes = new(ReferenceEqualityComparer.Instance);
    private int _removedCount;
    private bool _isRunning;

    public void Add(Component component)
    {
        if (_indexes.TryAdd(component, _components.Count))
            _components.Add(component);
    }

    public void Remove(Component component)
    {
        if (!_indexes.Remove(component, out var index))
            return;
        _components[index] = null;
        _removedCount++;
    }

    public void Run(Action<Component> hook)
    {
        if (_removedCount > 0 && !_isRunning)
            Compact();
        var wasRunning = _isRunning;
        _isRunning = true;
        var count = _components.Count;
        for (var i = 0; i < count; i++)
        {
            if (_components[i] is not { HasStarted: true } component)
                continue;
            try
            {
                hook(component);
            }
            catch (Exception e)
            {
                Log.Exception(e, component);
            }
        }
        _isRunning = wasRunning;
    }

    private void Compact()
    {
        var target = 0;
        for (var i = 0; i < _components.Count; i++)
        {
            if (_components[i] is not { } component)
                continue;
            _components[target] = component;
            _indexes[component] = target++;
        }
        _components.RemoveRange(target, _components.Count - target);
        _removedCount = 0;
    }
}
