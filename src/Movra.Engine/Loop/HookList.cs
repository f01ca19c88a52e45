namespace Movra.Engine;

/// <summary>
/// The running components of one hook, in the order in which they began to run. Those that join during a pass wait for
/// the next one; those that leave are skipped at once.
/// </summary>
internal sealed class HookList
{
    private readonly List<Component?> _components = [];
    private readonly Dictionary<Component, int> _indexes = new(ReferenceEqualityComparer.Instance);
    private int _holes;
    private bool _running;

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
        _holes++;
    }

    public void Run(Action<Component> hook)
    {
        if (_holes > 0 && !_running)
            Compact();
        var outer = _running;
        _running = true;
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
        _running = outer;
    }

    private void Compact()
    {
        var to = 0;
        for (var i = 0; i < _components.Count; i++)
        {
            if (_components[i] is not { } component)
                continue;
            _components[to] = component;
            _indexes[component] = to++;
        }
        _components.RemoveRange(to, _components.Count - to);
        _holes = 0;
    }
}
