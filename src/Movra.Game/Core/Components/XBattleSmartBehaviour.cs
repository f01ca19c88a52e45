using System.Runtime.CompilerServices;

namespace Movra.Game;

/// <summary>
/// Base of the components that take part in a battle. The battle steps them by hand, in a fixed order and in four
/// phases, on battle time, so that the same input gives the same battle. With <see cref="isAutoUpdate"/> the frames
/// step them instead.
/// </summary>
public abstract partial class XBattleSmartBehaviour : Component
{
    /// <summary>Stepped once a rendered frame instead of by the battle.</summary>
    public bool isAutoUpdate;

    /// <summary>
    /// Wanted battle seconds between two calls of <see cref="SmartUpdate"/>; read by <see cref="StartSmartUpdate"/>.
    /// </summary>
    protected float m_waitInterval = 0.1f;

    private int m_fixedInterval = 1;
    private int m_fixedCount;
    private bool m_paused;
    private float m_lastPauseTime;
    private float m_pauseKeepTime;
    private bool m_useSmartUpdate;
    private bool m_startMethodCalled;
    private bool m_isInitTime;

    public bool isPaused => m_paused;

    /// <summary>What a battle steps in its place: itself, or all that its unit has.</summary>
    internal BattleParts Parts { get => field ??= new BattleParts(this); private protected set; }

    /// <summary>Battle time without the component's pauses.</summary>
    public float GetTime() => BattleTimeMgr.instance.GetTime() - m_pauseKeepTime;

    /// <summary>Starts the component unless it has started; one that failed is tried again at the next call.</summary>
    public void Start()
    {
        if (!m_startMethodCalled)
            StartNow();
    }

    /// <summary>Turns <see cref="SmartUpdate"/> on, at the interval that holds now.</summary>
    public void StartSmartUpdate()
    {
        m_useSmartUpdate = true;
        m_fixedInterval = Math.Max(1, (int)MathF.Ceiling(StepsIn(m_waitInterval)));
        m_fixedCount = 0;
    }

    public virtual void Pause()
    {
        if (m_paused)
            return;
        m_lastPauseTime = BattleTimeMgr.instance.GetTime();
        m_paused = true;
    }

    public virtual void Resume()
    {
        if (!m_paused)
            return;
        m_paused = false;
        m_pauseKeepTime += BattleTimeMgr.instance.GetTime() - m_lastPauseTime;
    }

    /// <summary>First phase of a battle step.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void ManualUpdate()
    {
        try
        {
            if (!m_paused)
            {
                OnRenderFrameUpdate();
                if (BattleTimeMgr.instance.frameCount % BattleTimeMgr.loginFrameRate == 0)
                    OnLogicFrameUpdate();
            }
            // Steps count while paused too, so that the hook runs on the first one after the pause.
            if (!m_useSmartUpdate || ++m_fixedCount < m_fixedInterval || m_paused)
                return;
            m_fixedCount = 0;
            SmartUpdate();
        }
        catch (Exception e)
        {
            Fail(e);
        }
    }

    /// <summary>Third phase of a battle step.</summary>
    public void ManualLateUpdate()
    {
        if (m_paused)
            return;
        try
        {
            OnLateRenderFrameUpdate();
            if (BattleTimeMgr.instance.frameCount % BattleTimeMgr.loginFrameRate == 0)
                OnLateLogicFrameUpdate();
        }
        catch (Exception e)
        {
            Fail(e);
        }
    }

    /// <summary>Once, when all battle components of a new unit have started.</summary>
    public virtual void OnLateStart()
    {
    }

    protected void TimeInit() => TimeInit(false);

    /// <summary>
    /// Resets the clock; a forced one also drops the calls that wait and turns <see cref="SmartUpdate"/> off.
    /// </summary>
    protected virtual void TimeInit(bool isForce)
    {
        if (m_isInitTime && !isForce)
            return;
        Clear();
        m_paused = false;
        m_useSmartUpdate = false;
        m_lastPauseTime = 0;
        m_pauseKeepTime = 0;
        m_isInitTime = true;
    }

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

    protected sealed override void OnFrame()
    {
        if (isAutoUpdate)
            ManualUpdate();
    }

    protected sealed override void OnLateFrame()
    {
        if (isAutoUpdate)
            ManualLateUpdate();
    }

    /// <summary>A battle that stands still counts its steps as if it ran.</summary>
    private static float StepsIn(float seconds) =>
        seconds / (Time.Scale > 0 ? BattleTimeMgr.instance.deltaTime : BattleTimeMgr.perFrameTime);

    private void StartNow()
    {
        try
        {
            TimeInit();
            OnStart();
            m_startMethodCalled = true;
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }
    }

    private void Fail(Exception e)
    {
        GlobalManager.LogException(e);
        Enabled = false;
    }
}
