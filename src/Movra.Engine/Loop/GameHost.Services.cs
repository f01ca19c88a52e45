namespace Movra.Engine;

public sealed partial class GameHost
{
    private readonly List<object> _services = [];

    /// <summary>
    /// Returns the only instance of an engine service. It is created when first used and disposed with the host. Can be
    /// called from any thread.
    /// </summary>
    public T Service<T>() where T : class, new() =>
        ServiceCache<T>.Last is { } cached && ReferenceEquals(cached.Host, this) ? cached.Service : CreateService<T>();

    private T CreateService<T>() where T : class, new()
    {
        // Each class of service has its own lock. With a common lock, creating a service could wait for ever for a
        // thread that needs another service.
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

    /// <summary>Remembers the last created service of each class, which avoids searching a list.</summary>
    private sealed record ServiceCache<T>(GameHost Host, T Service)
    {
        public static readonly Lock Lock = new();

        public static volatile ServiceCache<T>? Last;
    }
}
