namespace Movra.Game;

/// <summary>
/// A bar that fills or empties within a given number of seconds. It stays on time even if its page was hidden or the
/// computer slept. The child "percent" shows the progress. The child "BarInfo" shows the seconds; it is hidden until a
/// screen activates it.
/// </summary>
public abstract class TimedSlideBar : SlideBar
{
    private const float MinMissedSeconds = 0.1f;

    private SceneObject? m_barInfo;
    private SceneObject? m_percent;
    private StdCallbackFunc? m_finishCallback;
    private Func<int, int, string>? m_formatCb;
    private float m_startValue;
    private float m_targetValue;
    private double m_lastFrameTime;
    private int m_shownSecond = -1;
    private int m_shownPercent = -1;

    /// <summary>The duration of the current slide in seconds.</summary>
    public int m_seconds { get; private set; }

    /// <summary>
    /// The time left in seconds. Kept apart from the bar's value, which is too imprecise for slides that take days.
    /// </summary>
    protected double secondsLeft { get; private set; }

    /// <summary>Sets the callback that runs when the bar reaches its target.</summary>
    public void SetOnFinish(StdCallbackFunc? cb) => m_finishCallback = cb;

    /// <summary>
    /// Sets the function that formats the text of "BarInfo". The function receives the filled part of the duration and
    /// the whole duration, both in seconds.
    /// </summary>
    protected void SetFormat(Func<int, int, string>? cb) => (m_formatCb, m_shownSecond) = (cb, -1);

    protected override void OnStart()
    {
        base.OnStart();
        (m_barInfo, m_percent) = (FindChild("BarInfo"), FindChild("percent"));
        m_barInfo?.SetActive(false);
        m_percent?.SetActive(true);
    }

    /// <summary>
    /// Fills or empties the whole bar within the given time. If that is less than one second, the bar jumps to its end
    /// and the callback isn't called.
    /// </summary>
    protected void SlideFullRange(int seconds, bool fills)
    {
        Slide(seconds, fills ? 0 : 1, fills ? 1 : 0);
        if (seconds >= 1)
            return;
        SetSlideValue(m_targetValue);
        m_state = STATE.STOP_SLIDE;
    }

    /// <summary>
    /// Continues a longer countdown that has the given number of seconds left. The bar starts at the remaining share of
    /// the total time and empties, or at the elapsed share and fills.
    /// </summary>
    protected void SlideRemaining(int seconds, int totalSeconds, bool showsRemaining)
    {
        var left = totalSeconds < 1 ? 0 : Math.Clamp((float)seconds / totalSeconds, 0, 1);
        Slide(seconds, showsRemaining ? left : 1 - left, showsRemaining ? 0 : 1);
    }

    protected override void OnRenderFrameUpdate()
    {
        var missed = ConsumeMissedTime();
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

    protected virtual void OnArrived() => m_finishCallback?.Invoke();

    /// <summary>
    /// Returns the seconds that have passed without a frame since the last call, for example while the page was hidden.
    /// Short delays count as 0.
    /// </summary>
    protected float ConsumeMissedTime()
    {
        var missed = Time.RealNow - m_lastFrameTime - Time.RealDelta;
        m_lastFrameTime = Time.RealNow;
        return missed > MinMissedSeconds ? (float)missed : 0;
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
        if (m_percent is { ActiveSelf: true } percentLabel && (int)(value * 100) is var percent
            && percent != m_shownPercent)
        {
            m_shownPercent = percent;
            ShowText(percentLabel.Name, $"{percent}%");
        }
    }
}
