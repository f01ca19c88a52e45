namespace Movra.Game;

/// <summary>A bar that slides to a new value at constant speed, or jumps to it.</summary>
public class XSmoothSlideBar : SlideBar
{
    /// <summary>The distance below which the bar counts as having reached its target.</summary>
    private const float ArrivalTolerance = 0.0001f;

    private float m_targetValue;

    /// <summary>The speed in bar lengths per second.</summary>
    public float speed { get; set; } = 1;

    protected virtual float slideSpeed => speed;

    public void SetTargetValue(float value) => SetTargetValue(value, false);

    public virtual void SetTargetValue(float value, bool anim)
    {
        // XClamp turns NaN, the result of 0 / 0, into 0.
        m_targetValue = value.XClamp(0, 1);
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
        var distance = m_targetValue - value;
        if (Math.Abs(distance) < ArrivalTolerance)
        {
            m_state = STATE.STOP_SLIDE;
            OnTargetReached();
            return;
        }
        var step = slideSpeed * Time.Delta;
        SetSlideValue(step < Math.Abs(distance) ? value + Math.Sign(distance) * step : m_targetValue);
    }

    protected virtual void OnTargetReached()
    {
    }
}
