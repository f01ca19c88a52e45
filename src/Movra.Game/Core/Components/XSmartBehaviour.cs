namespace Movra.Game;

/// <summary>
/// Base class of nearly all components of the game. Subclasses override methods that are called regularly (<see
/// cref="SmartUpdate"/>), in every rendered frame or in every third frame, but not while the component is paused. If
/// such a method throws an exception, the exception is reported and the component is disabled.
/// </summary>
public abstract class XSmartBehaviour : Component
{
    private int m_stepsPerUpdate = 1;
    private int m_stepsSinceUpdate;
    private bool m_paused;
    private bool m_useSmartUpdate;
    private bool m_startCalled;
    private bool m_hasReachedFrame;
    private bool m_isInitTime;
    private Dictionary<string, int>? m_lastOnceFrames;

    /// <summary>
    /// The desired interval between two calls of <see cref="SmartUpdate"/>, in seconds. <see cref="StartSmartUpdate"/>
    /// reads it.
    /// </summary>
    protected float m_waitInterval = 0.1f;

    /// <summary>Whether the component has reached its first rendered frame.</summary>
    public bool isStarted => m_hasReachedFrame;

    /// <summary>Starts the component now instead of before its first frame. Further calls do nothing.</summary>
    public void Start()
    {
        if (m_startCalled)
            return;
        m_startCalled = true;
        try
        {
            TimeInit();
            RunStart();
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }
    }

    /// <summary>
    /// Starts calling <see cref="SmartUpdate"/> regularly, at the current <see cref="m_waitInterval"/>.
    /// </summary>
    public void StartSmartUpdate()
    {
        m_useSmartUpdate = true;
        m_stepsPerUpdate = Math.Max(1, (int)MathF.Ceiling(m_waitInterval / Time.FixedStep));
        m_stepsSinceUpdate = 0;
    }

    public void StopSmartUpdate()
    {
        m_useSmartUpdate = false;
        m_stepsSinceUpdate = 0;
    }

    public bool IsPaused() => m_paused;

    public virtual void Pause() => m_paused = true;

    public virtual void Resume() => m_paused = false;

    /// <summary>
    /// Runs a callback after the given number of seconds of game time, unless the object has been disabled or destroyed
    /// by then.
    /// </summary>
    /// <param name="errSources">Identifies the caller in the error report if the callback throws an exception.</param>
    public void DelayCall(float delay, CsCallbackFunc callback, string? errSources = null)
    {
        callback = ZubBridge.KeepRequestMode(callback);
        StartRoutine(RunAfterDelay());

        IEnumerator RunAfterDelay()
        {
            yield return Wait.Seconds(delay);
            // Skips the callback if the object is being destroyed in this frame, for example because the player signs
            // out. The callback must not send requests any more.
            if (Object.IsBeingDestroyed)
                yield break;
            try
            {
                callback(XEvent.Empty);
            }
            catch (Exception e)
            {
                if (string.IsNullOrEmpty(errSources))
                {
                    errSources = "errSources is null";
                    GlobalManager.LogError(errSources);
                }
                GlobalManager.LogException(new InvalidOperationException(errSources + e, e));
            }
        }
    }

    /// <summary>Runs a callback at the end of the next rendered frame.</summary>
    public void NextFrame(CsCallbackFunc callback) =>
        StartRoutine(FrameCalls.AtEndOfNextFrame(ZubBridge.KeepRequestMode(callback)));

    /// <summary>
    /// Runs a callback at the end of the next rendered frame. If this method is called several times with the same name
    /// in one frame, only the first call counts.
    /// </summary>
    public void NextFrameOnce(string name, CsCallbackFunc? callback)
    {
        m_lastOnceFrames ??= [];
        var frame = Time.Frame;
        if (m_lastOnceFrames.TryGetValue(name, out var lastFrame) && lastFrame == frame)
            return;
        m_lastOnceFrames[name] = frame;
        if (callback != null)
            NextFrame(callback);
    }

    /// <summary>Tests this component. The debugging tools run this test.</summary>
    public virtual IEnumerator Test()
    {
        yield break;
    }

    protected void TimeInit() => TimeInit(false);

    protected virtual void TimeInit(bool isForce)
    {
        if (m_isInitTime && !isForce)
            return;
        m_paused = false;
        m_isInitTime = true;
    }

    /// <summary>
    /// Calls <see cref="OnStart"/>. Subclasses override this method to change how their components start.
    /// </summary>
    protected virtual void RunStart() => OnStart();

    /// <summary>Called once, before the first frame.</summary>
    protected virtual void OnStart()
    {
    }

    protected virtual void SmartUpdate()
    {
    }

    protected virtual void OnLogicFrameUpdate()
    {
    }

    protected virtual void OnRenderFrameUpdate()
    {
    }

    protected virtual void OnLateLogicFrameUpdate()
    {
    }

    protected virtual void OnLateRenderFrameUpdate()
    {
    }

    protected sealed override void OnStarted() => Start();

    protected override void OnDisabled() => m_lastOnceFrames?.Clear();

    protected sealed override void OnFixedStep()
    {
        // Counts steps during a pause too, so that an overdue call follows right after the pause.
        if (!m_useSmartUpdate || ++m_stepsSinceUpdate < m_stepsPerUpdate || m_paused || Object.IsBeingDestroyed)
            return;
        m_stepsSinceUpdate = 0;
        try
        {
            SmartUpdate();
        }
        catch (Exception e)
        {
            ReportAndDisable(e);
        }
    }

    protected sealed override void OnFrame()
    {
        m_hasReachedFrame = true;
        if (m_paused)
            return;
        try
        {
            OnRenderFrameUpdate();
            if (Time.Frame % BattleTimeMgr.loginFrameRate == 0)
                OnLogicFrameUpdate();
        }
        catch (Exception e)
        {
            ReportAndDisable(e);
        }
    }

    protected sealed override void OnLateFrame()
    {
        if (m_paused)
            return;
        try
        {
            OnLateRenderFrameUpdate();
            if (Time.Frame % BattleTimeMgr.loginFrameRate == 0)
                OnLateLogicFrameUpdate();
        }
        catch (Exception e)
        {
            ReportAndDisable(e);
        }
    }

    private void ReportAndDisable(Exception e)
    {
        GlobalManager.LogException(e);
        Enabled = false;
    }
}
