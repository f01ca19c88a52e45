namespace Movra.Game;

/// <summary>
/// Base class of all loaders. Start a loader with <see cref="ResourceManager.ScheduleWaitForRequest"/>, yield it in a
/// routine to wait for it, then read its state and error. Don't reuse a loader that has failed.
/// </summary>
public class IWaitForLoad : IOperation, IEnumerable
{
    private RoutineHandle? m_running;

    public enum STATE
    {
        UNLOADED = 0,
        LOADING = 1,
        LOADED = 2,
        ERROR = 3,
    }

    public STATE state { get; protected set; }

    public bool isLoadOver => state is STATE.LOADED or STATE.ERROR;

    bool IOperation.IsDone => isLoadOver;

    /// <summary>"ok", or the reason why loading failed.</summary>
    public string error { get; protected set; } = "ok";

    /// <summary>The progress, from 0 to 1.</summary>
    public virtual float progress => isLoadOver ? 1 : 0;

    /// <summary>The text that a loading screen shows for this loader.</summary>
    public virtual string loading_desc => state == STATE.ERROR ? error : state.ToString();

    /// <summary>
    /// The path of the asset that this loader loads; null if it loads something else. While one loader with this path
    /// is running, another one is only started with the next update.
    /// </summary>
    internal virtual string? assetPath => null;

    /// <summary>
    /// Does the loading. The routine has to leave <see cref="STATE.UNLOADED"/> before it first yields, and end in <see
    /// cref="STATE.LOADED"/> or <see cref="STATE.ERROR"/>.
    /// </summary>
    public virtual IEnumerator StartLoad()
    {
        yield return 0;
    }

    /// <summary>Yields null until the loading has ended, then the loader itself.</summary>
    public virtual IEnumerator GetEnumerator()
    {
        while (!isLoadOver)
            yield return null;
        yield return this;
    }

    public void SetCancelled() => state = STATE.ERROR;

    internal void Run(Component owner)
    {
        m_running = owner.StartRoutine(StartLoad());
        FailIfStopped();
    }

    /// <summary>
    /// Ends the loader with an error if an exception has stopped its routine. Otherwise code that waits for the loader
    /// would wait forever.
    /// </summary>
    internal void FailIfStopped()
    {
        if (state != STATE.LOADING || m_running is not { IsDone: true })
            return;
        Fail(GetType().Name + " broke off");
        OnStopped();
    }

    /// <summary>Called when an exception has stopped the loading.</summary>
    protected virtual void OnStopped()
    {
    }

    protected void Fail(string reason)
    {
        error = reason;
        state = STATE.ERROR;
    }
}
