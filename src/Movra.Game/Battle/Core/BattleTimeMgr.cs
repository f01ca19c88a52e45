namespace Movra.Game;

/// <summary>
/// The battle clock. Every step of a battle takes the same real time, but a higher time scale lets more battle time
/// pass in it.
/// </summary>
public sealed class BattleTimeMgr : Component
{
    /// <summary>Logic updates run in every third step.</summary>
    public const int loginFrameRate = 3;

    /// <summary>The real duration of a step in seconds.</summary>
    public const float perFrameTime = 0.03333f;

    private double m_currentTime;
    private float m_updateCumulativeTime;

    public static BattleTimeMgr instance { get; private set; } = null!;

    /// <summary>The number of steps completed since the battle began.</summary>
    public int frameCount { get; private set; }

    /// <summary>The battle time that passes in a step, in seconds.</summary>
    public float deltaTime => Time.Scale * perFrameTime;

    /// <summary>The battle time since the battle began, in seconds.</summary>
    public float GetTime() => (float)m_currentTime;

    public void Init()
    {
        frameCount = 0;
        m_currentTime = 0;
        m_updateCumulativeTime = 0;
    }

    /// <summary>Returns how many steps to run in this frame. Must be called exactly once per frame.</summary>
    public int GetNeedUpdateTimes()
    {
        m_updateCumulativeTime += Time.RealDelta;
        var steps = (int)(m_updateCumulativeTime / perFrameTime);
        m_updateCumulativeTime -= steps * perFrameTime;
        return steps;
    }

    /// <summary>Advances the clock after a step.</summary>
    public void ManualUpdate()
    {
        frameCount++;
        // Uses single precision in the first hour, because replays have to match exactly. Uses double precision after
        // that, because the battle in the city can last for days, and a float would become too coarse to advance.
        m_currentTime = m_currentTime < 3600 ? (float)m_currentTime + deltaTime : m_currentTime + deltaTime;
    }

    protected override void OnCreated() => instance = this;
}
