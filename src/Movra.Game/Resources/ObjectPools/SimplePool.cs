namespace Movra.Game;

/// <summary>Recycles plain objects, the last one freed first. For one thread only.</summary>
public sealed class SimplePool<T> where T : IResetable, new()
{
    private readonly Stack<T> m_cache = new();

    public T Allocate() => m_cache.TryPop(out var free) ? free : new T();

    public void Free(T obj)
    {
        obj.Reset();
        m_cache.Push(obj);
    }
}
