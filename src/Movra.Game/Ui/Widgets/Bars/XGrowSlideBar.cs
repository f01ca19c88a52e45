namespace Movra.Game;

/// <summary>An experience bar that runs through levels, each of which needs an amount of its own.</summary>
public sealed class XGrowSlideBar : SlideBar
{
    private IReadOnlyDictionary<int, int> m_growList = new Dictionary<int, int>();
    private int m_targetValue;
    private int m_maxLevel = int.MaxValue;
    private int m_initLevel;
    private float m_curValue;
    private bool m_anim;
    private UIEventCallback? m_levelChangeCb;

    /// <summary>How fast the bar comes near its target; the part of the way left that it takes in a second.</summary>
    public float speed { get; set; } = 30;

    /// <summary>The level that the bar shows.</summary>
    [NotInTemplate]
    public int curLevel { get; private set; }

    /// <param name="val">The amount, from the start of a level on.</param>
    /// <param name="growList">What each level needs; the last one of the list is the highest.</param>
    public void SetTargetValue(int val, int level, int maxLevel, IReadOnlyDictionary<int, int> growList) =>
        SetTargetValue(val, level, false, maxLevel, growList);

    public void SetTargetValue(int value, int level, bool anim, int maxLevel, IReadOnlyDictionary<int, int> growList)
    {
        (m_growList, m_initLevel) = (growList, level);
        m_maxLevel = growList.Count > 0 ? Math.Min(maxLevel, growList.Keys.Max()) : level;
        Move(value, anim);
    }

    public void AddValue(int value, bool anim) => Move(m_targetValue + value, anim);

    public void ReduceValue(int value, bool anim) => Move(Math.Max(0, m_targetValue - value), anim);

    /// <summary>Hears the new "level" whenever the bar enters another.</summary>
    public void SetLevelChangeCallback(UIEventCallback? cb) => m_levelChangeCb = cb;

    protected override void OnRenderFrameUpdate()
    {
        if (m_state != STATE.START_SLIDE)
            return;
        var way = m_targetValue - m_curValue;
        // Large amounts have steps of their own, below which they never come nearer.
        if (!m_anim || Math.Abs(way) <= 0.0001f * Math.Max(1, m_targetValue))
        {
            m_curValue = m_targetValue;
            m_state = STATE.STOP_SLIDE;
        }
        else
        {
            m_curValue += way * Math.Min(1, speed * Time.Delta);
        }
        SetSlideValue(GetSlideBarValue(m_curValue, m_initLevel, m_maxLevel));
    }

    private void Move(int target, bool anim) => (m_targetValue, m_anim, m_state) = (target, anim, STATE.START_SLIDE);

    /// <summary>
    /// Walks through the levels that an amount fills, shows the one that it ends in, and tells how full that is.
    /// </summary>
    private float GetSlideBarValue(float amount, int level, int maxLevel)
    {
        int need;
        while ((need = m_growList.GetValueOrDefault(level)) <= amount && level < maxLevel)
        {
            amount -= need;
            level++;
        }
        var isFull = amount >= need;
        // A bar that is on its way back from beyond the end goes on.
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
