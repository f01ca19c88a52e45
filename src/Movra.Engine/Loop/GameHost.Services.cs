namespace Movra.Engine;

public sealed partial class GameHost
{
    private readonly List<object> _services = [];

    /// <summary>
    /// Returns the host's only instance of a service class. The instance is created on first use and disposed with the
    /// host. Can be called from any thread.
    /// </summary>
    public T GetService<T>() where T : class, new() =>
        ServiceCache<T>.Last is { } cached && ReferenceEquals(cached.Host, this) ? cached.Service : CreateService<T>();

    private T CreateService<T>() where T : class, new()
    {
        // Each service class has its own lock. A shared lock could cause a deadlock, because a constructor may wait for
        // another thread that needs a different service.
        lock (ServiceCache<T>.Lock)
        {
            if (ServiceCache<T>.Last is { } cached && ReferenceEquals(cached.Host, this))
                return cached.Service;
            var service = new T();
            lock (_services)
                _services.Add(service);
            ServiceCache<T>.Last = new ServiceCache<T>(this, service);
            return service;
        }
    }

    private void DisposeServices()
    {
        for (var i = _services.Count - 1; i >= 0; i--)
            (_services[i] as IDisposable)?.Dispose();
    }

    /// <summary>Holds the last created service of a class, and the host that the service belongs to.</summary>
    private sealed record ServiceCache<T>(GameHost Host, T Service)
    {
        public static readonly Lock Lock = new();

        public static volatile ServiceCache<T>? Last;
    }
}
