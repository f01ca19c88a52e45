namespace Movra.Game;

/// <summary>A pool of plain objects that reuses the one freed last. Not thread-safe.</summary>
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
