namespace Movra.Game;

/// <summary>An experience bar that passes through levels, each of which needs a different amount.</summary>
public sealed class XGrowSlideBar : SlideBar
{
    private IReadOnlyDictionary<int, int> m_growList = new Dictionary<int, int>();
    private int m_targetValue;
    private int m_maxLevel = int.MaxValue;
    private int m_initLevel;
    private float m_curValue;
    private bool m_anim;
    private UIEventCallback? m_levelChangeCb;

    /// <summary>
    /// The speed of the animation: the fraction of the remaining distance that the bar covers per second.
    /// </summary>
    public float speed { get; set; } = 30;

    /// <summary>The level that the bar currently shows.</summary>
    [NotInTemplate]
    public int curLevel { get; private set; }

    /// <param name="val">The experience gained since the start of the given level.</param>
    /// <param name="growList">The experience that each level needs. Its last level is the highest that the bar can
    /// show.</param>
    public void SetTargetValue(int val, int level, int maxLevel, IReadOnlyDictionary<int, int> growList) =>
        SetTargetValue(val, level, false, maxLevel, growList);

    public void SetTargetValue(int value, int level, bool anim, int maxLevel, IReadOnlyDictionary<int, int> growList)
    {
        (m_growList, m_initLevel) = (growList, level);
        m_maxLevel = growList.Count > 0 ? Math.Min(maxLevel, growList.Keys.Max()) : level;
        SlideTo(value, anim);
    }

    public void AddValue(int value, bool anim) => SlideTo(m_targetValue + value, anim);

    public void ReduceValue(int value, bool anim) => SlideTo(Math.Max(0, m_targetValue - value), anim);

    /// <summary>Sets the callback that receives the new "level" whenever the bar enters another level.</summary>
    public void SetLevelChangeCallback(UIEventCallback? cb) => m_levelChangeCb = cb;

    protected override void OnRenderFrameUpdate()
    {
        if (m_state != STATE.START_SLIDE)
            return;
        var distance = m_targetValue - m_curValue;
        // The tolerance grows with the target, because large floats can't change in steps small enough to reach it.
        if (!m_anim || Math.Abs(distance) <= 0.0001f * Math.Max(1, m_targetValue))
        {
            m_curValue = m_targetValue;
            m_state = STATE.STOP_SLIDE;
        }
        else
        {
            m_curValue += distance * Math.Min(1, speed * Time.Delta);
        }
        SetSlideValue(GetSlideBarValue(m_curValue, m_initLevel, m_maxLevel));
    }

    private void SlideTo(int target, bool anim) => (m_targetValue, m_anim, m_state) = (target, anim, STATE.START_SLIDE);

    /// <summary>Finds the level that an amount reaches, shows it, and returns how full that level is.</summary>
    private float GetSlideBarValue(float amount, int level, int maxLevel)
    {
        int need;
        while ((need = m_growList.GetValueOrDefault(level)) <= amount && level < maxLevel)
        {
            amount -= need;
            level++;
        }
        var isFull = amount >= need;
        // A full bar stops, unless it is still falling from an amount beyond the last level.
        if (isFull && m_targetValue >= m_curValue)
            m_state = STATE.STOP_SLIDE;
        if (level != curLevel)
        {
            curLevel = level;
            m_levelChangeCb?.Invoke(JsonTree.Create("level", level));
        }
        if (FindChild("Label") is { ActiveSelf: true })
            SetText(isFull ? "MAX" : NumberFormat.Fraction((int)amount, need));
        return isFull ? 1 : amount / need;
    }
}
