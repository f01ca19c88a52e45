namespace Movra.Game;

/// <summary>
/// The battle clock. Battles run in steps of equal length; the battle's speed is the engine's time scale and changes
/// only how much battle time a step stands for.
/// </summary>
public sealed class BattleTimeMgr : Component
{
    /// <summary>Logic hooks run on every third step.</summary>
    public const int loginFrameRate = 3;

    /// <summary>Real seconds for each step.</summary>
    public const float perFrameTime = 0.03333f;

    private double m_currentTime;
    private float m_updateCumulativeTime;

    public static BattleTimeMgr instance { get; private set; } = null!;

    /// <summary>Steps completed since the battle began.</summary>
    public int frameCount { get; private set; }

    /// <summary>Battle seconds for each step.</summary>
    public float deltaTime => Time.Scale * perFrameTime;

    /// <summary>Battle seconds since the battle began.</summary>
    public float GetTime() => (float)m_currentTime;

    public void Init()
    {
        frameCount = 0;
        m_currentTime = 0;
        m_updateCumulativeTime = 0;
    }

    /// <summary>How many steps this rendered frame owes. Ask once a frame.</summary>
    public int GetNeedUpdateTimes()
    {
        m_updateCumulativeTime += Time.RealDelta;
        var steps = (int)(m_updateCumulativeTime / perFrameTime);
        m_updateCumulativeTime -= steps * perFrameTime;
        return steps;
    }

    /// <summary>Counts a step that has been run.</summary>
    public void ManualUpdate()
    {
        frameCount++;
        // Fights are added up as floats, to the bit; the city, a battle without end, would stand still after days.
        m_currentTime = m_currentTime < 3600 ? (float)m_currentTime + deltaTime : m_currentTime + deltaTime;
    }

    protected override void OnCreated() => instance = this;
}
