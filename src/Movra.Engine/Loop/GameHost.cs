namespace Movra.Engine;

/// <summary>
/// Runs one game with its scenes, clock and services. With a window, frames run in real time; tests and programs
/// without a window choose the length of each frame. There can be only one host at a time: <see cref="Current"/>.
/// </summary>
public sealed partial class GameHost : IDisposable
{
    private static GameHost? s_current;

    private readonly List<(EngineObject Target, double Time)> _destroyQueue = [];

    public GameHost(HostOptions? options = null)
    {
        if (s_current is not null)
            throw new InvalidOperationException("another host is still running");
        s_current = this;
        Options = options ?? new HostOptions();
        MainThread = new MainThreadQueue();
        Scenes = new Scenes();
    }

    public static GameHost Current => s_current ?? throw new InvalidOperationException("no host is running");

    public static bool IsRunning => s_current is not null;

    public HostOptions Options { get; }

    /// <summary>Whether the game has a window. Without a window, the game runs but nothing is drawn.</summary>
    public bool HasWindow => Options.HasWindow;

    public Clock Clock { get; } = new();

    public Scenes Scenes { get; }

    public MainThreadQueue MainThread { get; }

    public RoutineScheduler Routines { get; } = new();

    public ApplicationState Application { get; } = new();

    public void Dispose()
    {
        Application.BeginQuit();
        Scenes.Clear();
        DisposeServices();
        s_current = null;
    }

    internal void DestroyLater(EngineObject target, float delay)
    {
        if (delay <= 0)
            target.OnDestroyScheduled();
        _destroyQueue.Add((target, delay <= 0 ? double.MinValue : Clock.Now + delay));
    }

    /// <summary>
    /// Calls one of a component's hooks, such as <see cref="Component.OnCreated"/>. Logs exceptions instead of passing
    /// them on.
    /// </summary>
    internal void RunHook(Component component, Action<Component> hook)
    {
        try
        {
            hook(component);
        }
        catch (Exception e)
        {
            Log.Exception(e, component);
        }
    }

    /// <summary>
    /// Destroys all objects for which <see cref="EngineObject.Destroy"/> was called and whose delay has passed. Called
    /// at the end of each frame. Simulations that run several steps in one frame also call it after each step.
    /// </summary>
    public void DestroyDueObjects()
    {
        for (var i = 0; i < _destroyQueue.Count; i++)
        {
            var (target, time) = _destroyQueue[i];
            if (time > Clock.Now && !target.IsDestroyed)
                continue;
            _destroyQueue.RemoveAt(i--);
            EngineObject.DestroyNow(target);
        }
    }
}
