namespace Movra.Game;

/// <summary>A number that counts up to its new value.</summary>
public class XCounter : Component
{
    private long m_initValue;
    private long m_targetValue;
    private float m_duration;
    private double m_startTime;
    private long? m_shownNumber;

    public enum STATE
    {
        IDLE = 0,
        RUN = 1,
        OVER = 2,
    }

    public STATE m_state { get; private set; }

    public string before_string { get; set; } = "";

    public string after_string { get; set; } = "";

    /// <summary>The key of a text in which "{0}" is replaced with the number.</summary>
    public string format_string { get; set; } = "";

    /// <summary>Whether thousands are separated by commas.</summary>
    public bool isGrouped { get; set; }

    /// <summary>Shows a number immediately, without counting.</summary>
    public void SetTarget(long targetValue)
    {
        (m_targetValue, m_state) = (targetValue, STATE.IDLE);
        SetLabel(targetValue);
    }

    /// <summary>
    /// Counts up to the target within the given seconds of game time. A target below the start is shown immediately.
    /// </summary>
    public void StartCount(long initValue, long targetValue, float duration)
    {
        m_initValue = initValue;
        m_targetValue = targetValue;
        m_duration = duration;
        m_startTime = Time.Now;
        m_shownNumber = null;
        m_state = STATE.RUN;
    }

    /// <summary>Plays the object's own scale tween while the number counts.</summary>
    /// <param name="scale">Ignored, because the tween has its own target scale.</param>
    public void StartTween(float scale = 1)
    {
        if (Object.GetComponent<ScaleTween>() is not { } tween)
            return;
        tween.Duration = m_duration;
        tween.SetFinishedCallback(tween.ResetToStart);
        tween.PlayForward();
    }

    public void SetLabel(long number)
    {
        m_shownNumber = number;
        if (Object.GetComponent<Label>() is not { } label)
            return;
        var formatted = number.ToString(isGrouped ? "N0" : "D", CultureInfo.InvariantCulture);
        label.Text = format_string.Length > 0
            ? Localization.Get(format_string).Replace("{0}", formatted, StringComparison.Ordinal)
            : before_string + formatted + after_string;
    }

    protected override void OnFrame()
    {
        if (m_state != STATE.RUN)
            return;
        var progress = m_duration > 0 ? Math.Clamp((Time.Now - m_startTime) / m_duration, 0, 1) : 1;
        var number = m_initValue + (long)((m_targetValue - m_initValue) * (double)progress);
        if (progress == 1 || number >= m_targetValue)
        {
            number = m_targetValue;
            m_state = STATE.OVER;
        }
        if (number != m_shownNumber)
            SetLabel(number);
    }
}
