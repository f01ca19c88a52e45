namespace Movra.Game;

/// <summary>Connects a scene object with the pool to which it belongs.</summary>
public sealed class PoolController : Component
{
    public enum STATE
    {
        FREE,
        IN_USE,
        TO_DESTROY,
    }

    public STATE state { get; private set; }

    /// <summary>The key under which the pool keeps the object.</summary>
    public string type { get; private set; } = "";

    public CacheObjectList? cache { get; private set; }

    public void Init(string type, CacheObjectList cache)
    {
        this.type = type;
        this.cache = cache;
        state = STATE.IN_USE;
    }

    public void Reuse() => state = STATE.IN_USE;

    /// <summary>Returns the object to its pool. If the object isn't in use, only logs a warning.</summary>
    [Callable]
    public void Free()
    {
        if (state != STATE.IN_USE || cache is null)
        {
            Log.Warning($"{Object.Path} is not in use and can't be freed");
            return;
        }
        state = STATE.FREE;
        cache.Free(Object);
    }

    public void DelayFree(float delay) => CallLater(nameof(Free), delay);

    public void DestroyByPool() => Destroy(Object);
}
