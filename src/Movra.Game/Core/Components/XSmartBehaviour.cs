namespace Movra.Game;

/// <summary>
/// Base of nearly every component of the game. It offers a slow periodic hook, a hook for each rendered frame and one
/// for every third, all of which rest while it is paused. A fault in one of them is reported and disables the
/// component.
/// </summary>
public abstract class XSmartBehaviour : Component
{
    private int m_fixedInterval = 1;
    private int m_fixedCount;
    private bool m_paused;
    private bool m_useSmartUpdate;
    private bool m_startCalled;
    private bool m_startMethodCalled;
    private bool m_isInitTime;
    private Dictionary<string, int>? m_nextFrameOnceList;

    /// <summary>
    /// Wanted seconds between two calls of <see cref="SmartUpdate"/>; read by <see cref="StartSmartUpdate"/>.
    /// </summary>
    protected float m_waitInterval = 0.1f;

    /// <summary>True from the component's first rendered frame on.</summary>
    public bool isStarted => m_startMethodCalled;

    /// <summary>Starts the component now instead of before its first frame. It starts only once.</summary>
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

    /// <summary>Turns <see cref="SmartUpdate"/> on, at the interval that holds now.</summary>
    public void StartSmartUpdate()
    {
        m_useSmartUpdate = true;
        m_fixedInterval = Math.Max(1, (int)MathF.Ceiling(m_waitInterval / Time.FixedStep));
        m_fixedCount = 0;
    }

    public void StopSmartUpdate()
    {
        m_useSmartUpdate = false;
        m_fixedCount = 0;
    }

    public bool IsPaused() => m_paused;

    public virtual void Pause() => m_paused = true;

    public virtual void Resume() => m_paused = false;

    /// <summary>
    /// Calls back after some seconds of game time, unless the object has been switched off or destroyed by then.
    /// </summary>
    /// <param name="errSources">Names the caller in the report of a fault.</param>
    public void DelayCall(float delay, CsCallbackFunc f, string? errSources = null)
    {
        f = ZubBridge.KeepRequestMode(f);
        StartRoutine(Later());

        IEnumerator Later()
        {
            yield return Wait.Seconds(delay);
            // One that goes in this very frame, as a player who signs out, has nothing left to ask.
            if (Object.IsDying)
                yield break;
            try
            {
                f(XEvent.Empty);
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

    /// <summary>Calls back at the end of the next rendered frame.</summary>
    public void NextFrame(CsCallbackFunc f) => StartRoutine(FrameCalls.Next(ZubBridge.KeepRequestMode(f)));

    /// <summary>As <see cref="NextFrame"/>; calls of one name within a frame become a single one.</summary>
    public void NextFrameOnce(string name, CsCallbackFunc? f)
    {
        m_nextFrameOnceList ??= [];
        var frame = Time.Frame;
        if (m_nextFrameOnceList.TryGetValue(name, out var asked) && asked == frame)
            return;
        m_nextFrameOnceList[name] = frame;
        if (f != null)
            NextFrame(f);
    }

    /// <summary>Started by the test tools.</summary>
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

    /// <summary>For bases that do more around the start of their components.</summary>
    protected virtual void RunStart() => OnStart();

    /// <summary>Once, before the first frame.</summary>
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

    protected override void OnDisabled() => m_nextFrameOnceList?.Clear();

    protected sealed override void OnFixedStep()
    {
        // Steps count while paused too, so that the hook runs on the first one after the pause.
        if (!m_useSmartUpdate || ++m_fixedCount < m_fixedInterval || m_paused || Object.IsDying)
            return;
        m_fixedCount = 0;
        try
        {
            SmartUpdate();
        }
        catch (Exception e)
        {
            Fail(e);
        }
    }

    protected sealed override void OnFrame()
    {
        m_startMethodCalled = true;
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
            Fail(e);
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
            Fail(e);
        }
    }

    private void Fail(Exception e)
    {
        GlobalManager.LogException(e);
        Enabled = false;
    }
}
