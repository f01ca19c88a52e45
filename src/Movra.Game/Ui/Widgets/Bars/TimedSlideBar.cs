namespace Movra.Game;

/// <summary>
/// A bar that fills or empties within some seconds of game time. Neither a hidden page nor the machine's sleep makes it
/// late. Its child "percent" shows how far it is, "BarInfo" the seconds; the latter is hidden until a screen shows it.
/// </summary>
public abstract class TimedSlideBar : SlideBar
{
    private const float MinGap = 0.1f;

    private SceneObject? m_barInfo;
    private SceneObject? m_percent;
    private StdCallbackFunc? m_cb;
    private Func<int, int, string>? m_formatCb;
    private float m_startValue;
    private float m_targetValue;
    private double m_lastFrameTime;
    private int m_shownSecond = -1;
    private int m_shownPercent = -1;

    /// <summary>The seconds of the run.</summary>
    public int m_seconds { get; private set; }

    /// <summary>Counted apart from the bar, whose steps would be too small for a run of days.</summary>
    protected double secondsLeft { get; private set; }

    /// <summary>Runs when the bar arrives.</summary>
    public void SetOnFinish(StdCallbackFunc? cb) => m_cb = cb;

    /// <summary>Words the text of "BarInfo" from the second reached and the seconds of the run.</summary>
    protected void SetFormat(Func<int, int, string>? cb) => (m_formatCb, m_shownSecond) = (cb, -1);

    protected override void OnStart()
    {
        base.OnStart();
        (m_barInfo, m_percent) = (FindChild("BarInfo"), FindChild("percent"));
        m_barInfo?.SetActive(false);
        m_percent?.SetActive(true);
    }

    /// <summary>Runs from one end to the other; in no time at all it is there at once, and calls nobody.</summary>
    protected void SlideWhole(int seconds, bool fills)
    {
        Slide(seconds, fills ? 0 : 1, fills ? 1 : 0);
        if (seconds >= 1)
            return;
        SetSlideValue(m_targetValue);
        m_state = STATE.STOP_SLIDE;
    }

    /// <summary>
    /// Runs through the last seconds of a longer time, of which the bar shows what is left or what has passed.
    /// </summary>
    protected void SlideRest(int seconds, int totalSeconds, bool showsLeft)
    {
        var left = totalSeconds < 1 ? 0 : Math.Clamp((float)seconds / totalSeconds, 0, 1);
        Slide(seconds, showsLeft ? left : 1 - left, showsLeft ? 0 : 1);
    }

    protected override void OnRenderFrameUpdate()
    {
        var missed = TakeMissedTime();
        if (m_state != STATE.START_SLIDE)
            return;
        if (secondsLeft <= 0)
        {
            m_state = STATE.STOP_SLIDE;
            OnArrived();
            return;
        }
        secondsLeft -= Time.Delta + missed;
        var value = secondsLeft <= 0
            ? m_targetValue
            : (float)(m_targetValue + (m_startValue - m_targetValue) * (secondsLeft / m_seconds));
        SetSlideValue(value);
        ShowTexts(value);
    }

    protected virtual void OnArrived() => m_cb?.Invoke();

    /// <summary>The real time that passed without frames of this bar since it was asked last.</summary>
    protected float TakeMissedTime()
    {
        var missed = Time.RealNow - m_lastFrameTime - Time.RealDelta;
        m_lastFrameTime = Time.RealNow;
        return missed > MinGap ? (float)missed : 0;
    }

    private void Slide(int seconds, float from, float to)
    {
        m_seconds = seconds;
        secondsLeft = seconds;
        m_lastFrameTime = Time.RealNow;
        m_startValue = from;
        m_targetValue = to;
        m_shownSecond = -1;
        SetSlideValue(from);
        m_state = STATE.START_SLIDE;
    }

    private void ShowTexts(float value)
    {
        if (m_barInfo is { ActiveSelf: true } info && (int)MathF.Round(value * m_seconds) is var second
            && second != m_shownSecond)
        {
            m_shownSecond = second;
            ShowText(info.Name, m_formatCb?.Invoke(second, m_seconds) ?? $"{second}/{m_seconds}");
        }
        if (m_percent is { ActiveSelf: true } share && (int)(value * 100) is var percent && percent != m_shownPercent)
        {
            m_shownPercent = percent;
            ShowText(share.Name, $"{percent}%");
        }
    }
}
