namespace Movra.Game;

/// <summary>An experience bar that starts again at each level. Each level needs its own amount of experience.</summary>
public sealed class XGrowSlideBar : SlideBar
{
    private IReadOnlyDictionary<int, int> m_experienceByLevel = new Dictionary<int, int>();
    private int m_targetValue;
    private int m_maxLevel = int.MaxValue;
    private int m_startLevel;
    private float m_curValue;
    private bool m_isAnimated;
    private UIEventCallback? m_levelChangeCb;

    /// <summary>How fast the animation approaches its target. The bar slows down as it gets closer.</summary>
    public float speed { get; set; } = 30;

    /// <summary>The level that the bar currently shows.</summary>
    [NotInTemplate]
    public int curLevel { get; private set; }

    /// <param name="experience">The experience gained since the start of the given level.</param>
    /// <param name="experienceByLevel">The experience needed for each level. The highest level in it is the last that
    /// the bar can show.</param>
    public void SetTargetValue(
        int experience, int level, int maxLevel, IReadOnlyDictionary<int, int> experienceByLevel) =>
        SetTargetValue(experience, level, false, maxLevel, experienceByLevel);

    public void SetTargetValue(
        int experience, int level, bool animated, int maxLevel, IReadOnlyDictionary<int, int> experienceByLevel)
    {
        (m_experienceByLevel, m_startLevel) = (experienceByLevel, level);
        m_maxLevel = experienceByLevel.Count > 0 ? Math.Min(maxLevel, experienceByLevel.Keys.Max()) : level;
        SlideTo(experience, animated);
    }

    public void AddValue(int value, bool animated) => SlideTo(m_targetValue + value, animated);

    public void ReduceValue(int value, bool animated) => SlideTo(Math.Max(0, m_targetValue - value), animated);

    /// <summary>Sets the callback that receives the new "level" whenever the bar enters another level.</summary>
    public void SetLevelChangeCallback(UIEventCallback? cb) => m_levelChangeCb = cb;

    protected override void OnRenderFrameUpdate()
    {
        if (m_state != STATE.START_SLIDE)
            return;
        var distance = m_targetValue - m_curValue;
        // The tolerance grows with the target, because large floats are too imprecise to reach it exactly.
        if (!m_isAnimated || Math.Abs(distance) <= 0.0001f * Math.Max(1, m_targetValue))
        {
            m_curValue = m_targetValue;
            m_state = STATE.STOP_SLIDE;
        }
        else
        {
            m_curValue += distance * Math.Min(1, speed * Time.Delta);
        }
        SetSlideValue(UpdateLevel(m_curValue, m_startLevel, m_maxLevel));
    }

    private void SlideTo(int target, bool animated) =>
        (m_targetValue, m_isAnimated, m_state) = (target, animated, STATE.START_SLIDE);

    /// <summary>
    /// Finds the level that an amount of experience reaches, updates the text, and returns how full the bar is for that
    /// level.
    /// </summary>
    private float UpdateLevel(float amount, int level, int maxLevel)
    {
        int needed;
        while ((needed = m_experienceByLevel.GetValueOrDefault(level)) <= amount && level < maxLevel)
        {
            amount -= needed;
            level++;
        }
        var isFull = amount >= needed;
        // Stops the animation when the last level is full, unless the amount is falling.
        if (isFull && m_targetValue >= m_curValue)
            m_state = STATE.STOP_SLIDE;
        if (level != curLevel)
        {
            curLevel = level;
            m_levelChangeCb?.Invoke(JsonTree.Create("level", level));
        }
        if (FindChild("Label") is { ActiveSelf: true })
            SetText(isFull ? "MAX" : NumberFormat.Fraction((int)amount, needed));
        return isFull ? 1 : amount / needed;
    }
}
