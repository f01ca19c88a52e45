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
    private Func<int, int, string>? m_formatInfo;
    private float m_startValue;
    private float m_targetValue;
    private double m_lastFrameTime;
    private int m_shownSeconds = -1;
    private int m_shownPercent = -1;

    /// <summary>The duration of the current slide in seconds.</summary>
    public int m_seconds { get; private set; }

    /// <summary>
    /// The time left in seconds. Stored separately, because the bar's value is too imprecise for slides that take days.
    /// </summary>
    protected double secondsLeft { get; private set; }

    /// <summary>Sets the callback that runs when the bar reaches its target.</summary>
    public void SetOnFinish(StdCallbackFunc? cb) => m_finishCallback = cb;

    /// <summary>
    /// Sets the function that formats the text of "BarInfo". If a slide of 60 seconds has filled a quarter of the bar,
    /// the function receives 15 and 60.
    /// </summary>
    protected void SetFormat(Func<int, int, string>? cb) => (m_formatInfo, m_shownSeconds) = (cb, -1);

    protected override void OnStart()
    {
        base.OnStart();
        (m_barInfo, m_percent) = (FindChild("BarInfo"), FindChild("percent"));
        m_barInfo?.SetActive(false);
        m_percent?.SetActive(true);
    }

    /// <summary>
    /// Fills or empties the whole bar within the given time. If the time is less than one second, the bar jumps to its
    /// end and the callback isn't called.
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
    /// Continues a countdown with the given number of seconds left. The bar empties from the remaining fraction of the
    /// total time if <c>showsRemaining</c> is true; otherwise it fills from the elapsed fraction.
    /// </summary>
    protected void SlideRemaining(int seconds, int totalSeconds, bool showsRemaining)
    {
        var remainingFraction = totalSeconds < 1 ? 0 : Math.Clamp((float)seconds / totalSeconds, 0, 1);
        Slide(seconds, showsRemaining ? remainingFraction : 1 - remainingFraction, showsRemaining ? 0 : 1);
    }

    protected override void OnRenderFrameUpdate()
    {
        var missed = ConsumeMissedTime();
        if (m_state != STATE.START_SLIDE)
            return;
        if (secondsLeft <= 0)
        {
            m_state = STATE.STOP_SLIDE;
            OnTargetReached();
            return;
        }
        secondsLeft -= Time.Delta + missed;
        var value = secondsLeft <= 0
            ? m_targetValue
            : (float)(m_targetValue + (m_startValue - m_targetValue) * (secondsLeft / m_seconds));
        SetSlideValue(value);
        ShowTexts(value);
    }

    protected virtual void OnTargetReached() => m_finishCallback?.Invoke();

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
        m_shownSeconds = -1;
        SetSlideValue(from);
        m_state = STATE.START_SLIDE;
    }

    private void ShowTexts(float value)
    {
        if (m_barInfo is { ActiveSelf: true } barInfo && (int)MathF.Round(value * m_seconds) is var filledSeconds
            && filledSeconds != m_shownSeconds)
        {
            m_shownSeconds = filledSeconds;
            ShowText(barInfo.Name, m_formatInfo?.Invoke(filledSeconds, m_seconds) ?? $"{filledSeconds}/{m_seconds}");
        }
        if (m_percent is { ActiveSelf: true } percentLabel && (int)(value * 100) is var percent
            && percent != m_shownPercent)
        {
            m_shownPercent = percent;
            ShowText(percentLabel.Name, $"{percent}%");
        }
    }
}
