namespace Movra.Game;

/// <summary>A bar that slides at a constant speed, or jumps, to the value it is given.</summary>
public class XSmoothSlideBar : SlideBar
{
    /// <summary>A bar that is as near as this has arrived.</summary>
    private const float Nearness = 0.0001f;

    private float m_targetValue;

    /// <summary>Bars a second.</summary>
    public float speed { get; set; } = 1;

    protected virtual float slideSpeed => speed;

    public void SetTargetValue(float f) => SetTargetValue(f, false);

    public virtual void SetTargetValue(float f, bool anim)
    {
        // Nothing of nothing is no number; it counts as empty.
        m_targetValue = f.XClamp(0, 1);
        m_state = anim ? STATE.START_SLIDE : STATE.STOP_SLIDE;
        if (!anim)
            SetSlideValue(m_targetValue);
    }

    public float GetTargetValue() => m_targetValue;

    protected override void OnRenderFrameUpdate()
    {
        if (m_state != STATE.START_SLIDE)
            return;
        var value = GetSlideValue();
        var way = m_targetValue - value;
        if (Math.Abs(way) < Nearness)
        {
            m_state = STATE.STOP_SLIDE;
            OnArrived();
            return;
        }
        var step = slideSpeed * Time.Delta;
        SetSlideValue(step < Math.Abs(way) ? value + Math.Sign(way) * step : m_targetValue);
    }

    protected virtual void OnArrived()
    {
    }
}
