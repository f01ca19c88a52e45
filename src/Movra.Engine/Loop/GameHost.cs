namespace Movra.Engine;

/// <summary>
/// Runs one game: its scenes, clocks and services. The window steps it in real time; tests and headless runs hand it
/// time steps of their own. There is one at a time, reached as <see cref="Current"/>.
/// </summary>
public sealed partial class GameHost : IDisposable
{
    private static GameHost? s_current;

    private readonly List<(EngineObject Target, double At)> _dying = [];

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

    /// <summary>False in a headless run: everything works but nothing is drawn.</summary>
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
            target.MarkDying();
        _dying.Add((target, delay <= 0 ? double.MinValue : Clock.Now + delay));
    }

    /// <summary>Runs a hook. A fault in it is logged and ends only that call.</summary>
    internal void Guard(Component component, Action<Component> hook)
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
    /// Destroys now what would go at the end of the frame: for simulations that run several steps in one.
    /// </summary>
    public void DestroyDue()
    {
        for (var i = 0; i < _dying.Count; i++)
        {
            var (target, at) = _dying[i];
            if (at > Clock.Now && !target.IsDestroyed)
                continue;
            _dying.RemoveAt(i--);
            EngineObject.DestroyNow(target);
        }
    }
}
