namespace Movra.Engine;

public sealed partial class GameHost
{
    private readonly List<object> _services = [];

    /// <summary>
    /// The one instance of an engine service, made at its first use and disposed with the host. Safe on any thread.
    /// </summary>
    public T Service<T>() where T : class, new() =>
        Made<T>.Last is { } made && ReferenceEquals(made.Host, this) ? made.Service : MakeService<T>();

    private T MakeService<T>() where T : class, new()
    {
        // A lock for each: making one may wait for a thread that needs another.
        lock (Made<T>.Lock)
        {
            if (Made<T>.Last is { } made && ReferenceEquals(made.Host, this))
                return made.Service;
            var service = new T();
            lock (_services)
                _services.Add(service);
            Made<T>.Last = new Made<T>(this, service);
            return service;
        }
    }

    private void DisposeServices()
    {
        for (var i = _services.Count - 1; i >= 0; i--)
            (_services[i] as IDisposable)?.Dispose();
    }

    /// <summary>The service of a class that was made last, found without a look-up.</summary>
    private sealed record Made<T>(GameHost Host, T Service)
    {
        public static readonly Lock Lock = new();

        public static volatile Made<T>? Last;
    }
}
