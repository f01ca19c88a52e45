namespace Movra.Game;

/// <summary>
/// Base class of objects that have their own clock but aren't components. The clock runs in battle time and can be
/// paused.
/// </summary>
public class XPauseable
{
    protected float m_lastPauseTime;
    protected float m_totalPauseTime;
    protected bool m_paused;

    public virtual void Init()
    {
        m_paused = false;
        m_lastPauseTime = 0;
        m_totalPauseTime = 0;
    }

    public virtual void Pause()
    {
        if (m_paused)
            return;
        m_paused = true;
        m_lastPauseTime = BattleTimeMgr.instance.GetTime();
    }

    public virtual void Resume()
    {
        if (!m_paused)
            return;
        m_paused = false;
        m_totalPauseTime += BattleTimeMgr.instance.GetTime() - m_lastPauseTime;
    }

    public virtual bool IsPause() => m_paused;

    /// <summary>Moves the clock forward by the given number of seconds.</summary>
    public virtual void AddSeconds(float sec) => m_totalPauseTime -= sec;

    public float GetTime() => BattleTimeMgr.instance.GetTime() - m_totalPauseTime;
}
