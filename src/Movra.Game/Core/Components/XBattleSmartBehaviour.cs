using System.Runtime.CompilerServices;

namespace Movra.Game;

/// <summary>
/// Base class of the components that take part in a battle. The battle updates them in battle time, in a fixed order
/// and in four phases, so that the same input always gives the same battle. If <see cref="isAutoUpdate"/> is set, a
/// component is updated once per frame instead.
/// </summary>
public abstract partial class XBattleSmartBehaviour : Component
{
    /// <summary>Whether the component is updated once per rendered frame instead of by the battle.</summary>
    public bool isAutoUpdate;

    /// <summary>
    /// The desired interval between two calls of <see cref="SmartUpdate"/>, in seconds of battle time. <see
    /// cref="StartSmartUpdate"/> reads it.
    /// </summary>
    protected float m_waitInterval = 0.1f;

    private int m_stepsPerUpdate = 1;
    private int m_stepsSinceUpdate;
    private bool m_paused;
    private float m_lastPauseTime;
    private float m_totalPauseTime;
    private bool m_useSmartUpdate;
    private bool m_startMethodCalled;
    private bool m_isInitTime;

    public bool isPaused => m_paused;

    /// <summary>
    /// The components that the battle updates in place of this one: only this component itself or, for a unit, all
    /// components of the unit.
    /// </summary>
    internal BattleComponents UpdatedComponents { get => field ??= new BattleComponents(this); private protected set; }

    /// <summary>Returns the battle time, not counting the time for which this component was paused.</summary>
    public float GetTime() => BattleTimeMgr.instance.GetTime() - m_totalPauseTime;

    /// <summary>Starts the component if it hasn't started yet. If that fails, the next call tries again.</summary>
    public void Start()
    {
        if (!m_startMethodCalled)
            StartNow();
    }

    /// <summary>
    /// Starts calling <see cref="SmartUpdate"/> regularly, at the current <see cref="m_waitInterval"/>.
    /// </summary>
    public void StartSmartUpdate()
    {
        m_useSmartUpdate = true;
        m_stepsPerUpdate = Math.Max(1, (int)MathF.Ceiling(ToSteps(m_waitInterval)));
        m_stepsSinceUpdate = 0;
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
        m_totalPauseTime += BattleTimeMgr.instance.GetTime() - m_lastPauseTime;
    }

    /// <summary>First phase of a battle step: calls the update methods.</summary>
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
            // Counts steps during a pause too, so that an overdue call follows right after the pause.
            if (!m_useSmartUpdate || ++m_stepsSinceUpdate < m_stepsPerUpdate || m_paused)
                return;
            m_stepsSinceUpdate = 0;
            SmartUpdate();
        }
        catch (Exception e)
        {
            ReportAndDisable(e);
        }
    }

    /// <summary>Third phase of a battle step: calls the late update methods.</summary>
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
            ReportAndDisable(e);
        }
    }

    /// <summary>Called once, when all battle components of a new unit have started.</summary>
    public virtual void OnLateStart()
    {
    }

    protected void TimeInit() => TimeInit(false);

    /// <summary>
    /// Resets the clock, drops pending callbacks and stops <see cref="SmartUpdate"/>. Only the first call does this,
    /// unless <paramref name="isForce"/> is set.
    /// </summary>
    protected virtual void TimeInit(bool isForce)
    {
        if (m_isInitTime && !isForce)
            return;
        Clear();
        m_paused = false;
        m_useSmartUpdate = false;
        m_lastPauseTime = 0;
        m_totalPauseTime = 0;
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

    /// <summary>Converts seconds into battle steps. While the time scale is 0, normal speed is assumed.</summary>
    private static float ToSteps(float seconds) =>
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

    private void ReportAndDisable(Exception e)
    {
        GlobalManager.LogException(e);
        Enabled = false;
    }
}
