namespace Movra.Game;

/// <summary>
/// Base of all loading. Hand a loader to <see cref="ResourceManager.ScheduleWaitForRequest"/>, yield it in a step
/// routine to wait for it, then read how it ended. Waiting alone starts nothing; a failed one is not used again.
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

    /// <summary>"ok" unless it failed with a reason.</summary>
    public string error { get; protected set; } = "ok";

    /// <summary>From 0 to 1.</summary>
    public virtual float progress => isLoadOver ? 1 : 0;

    /// <summary>What a loading screen says about it.</summary>
    public virtual string loading_desc => state == STATE.ERROR ? error : state.ToString();

    /// <summary>The asset that it brings, for which one loader at a time is started; null for all else.</summary>
    internal virtual string? assetPath => null;

    /// <summary>
    /// Does the work: leaves <see cref="STATE.UNLOADED"/> in its first step and ends loaded or in error.
    /// </summary>
    public virtual IEnumerator StartLoad()
    {
        yield return 0;
    }

    /// <summary>Yields nothing until the loading is over, then the loader.</summary>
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
        CheckBroken();
    }

    /// <summary>An exception ends the work without a state, and whoever waits would wait for ever.</summary>
    internal void CheckBroken()
    {
        if (state != STATE.LOADING || m_running is not { IsDone: true })
            return;
        Fail(GetType().Name + " broke off");
        OnBroken();
    }

    /// <summary>An exception has ended the work.</summary>
    protected virtual void OnBroken()
    {
    }

    protected void Fail(string reason)
    {
        error = reason;
        state = STATE.ERROR;
    }
}
