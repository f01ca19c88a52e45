namespace Movra.Game;

/// <summary>A label with a date and time that moves forwards or backwards in regular steps.</summary>
public class XDate : XUIBehaviour
{
    private Label? m_dateLabel;
    private string? m_textFormat;
    private string? m_timeFormat;
    private bool m_runsForward = true;
    private float m_timeUnit = 1;
    private double m_lastStepTime;
    private StdCallbackFunc? m_cb;
    private DateTime? m_targetDate;

    public enum STATE
    {
        RUN = 0,
        OVER = 1,
        STOP = 2,
    }

    public STATE m_state { get; private set; } = STATE.STOP;

    public DateTime m_dateTime { get; private set; }

    /// <param name="targetDate">Soon after this date, the clock stops and the callback is called. Without a date, the
    /// clock runs for ever.</param>
    /// <param name="info_mat">A text in which "{0}" is replaced with the date.</param>
    /// <param name="time_unit">The length of a step in seconds, which is also the time between two steps.</param>
    public void StartDateTimeIncrease(
        DateTime date, DateTime? targetDate = null, StdCallbackFunc? cb = null,
        string? info_mat = "{0}", string? time_format = null, float time_unit = 1) =>
        Begin(true, date, targetDate, cb, info_mat, time_format, time_unit);

    /// <summary>As <see cref="StartDateTimeIncrease"/>, but runs backwards.</summary>
    public void StartDateTimeDecrease(
        DateTime date, DateTime? targetDate = null, StdCallbackFunc? cb = null,
        string? text_format = "{0}", string? time_format = null, float time_unit = 1) =>
        Begin(false, date, targetDate, cb, text_format, time_format, time_unit);

    public void Stop() => m_state = STATE.STOP;

    protected override void SmartUpdate()
    {
        if (m_state == STATE.OVER)
        {
            m_state = STATE.STOP;
            m_cb?.Invoke();
        }
        else if (m_state == STATE.RUN)
        {
            if (m_runsForward ? m_dateTime >= m_targetDate : m_dateTime <= m_targetDate)
                m_state = STATE.OVER;
            // Catches up on steps that came late, or that were missed while the computer slept.
            var passed = m_timeUnit * Math.Max(1, (int)Math.Round((Time.RealNow - m_lastStepTime) / m_timeUnit));
            m_lastStepTime += passed;
            m_dateTime = m_dateTime.AddSeconds(m_runsForward ? passed : -passed);
            ShowDate();
        }
    }

    private void Begin(
        bool runsForward, DateTime date, DateTime? target, StdCallbackFunc? cb, string? textFormat, string? timeFormat,
        float timeUnit)
    {
        m_runsForward = runsForward;
        m_dateTime = date;
        m_targetDate = target;
        m_cb = cb;
        m_textFormat = textFormat;
        m_timeFormat = timeFormat;
        m_waitInterval = m_timeUnit = Math.Abs(timeUnit);
        m_lastStepTime = Time.RealNow;
        m_dateLabel = Object.GetComponent<Label>();
        ShowDate();
        m_state = STATE.RUN;
        StartSmartUpdate();
    }

    private void ShowDate()
    {
        if (m_dateLabel == null)
            return;
        var text = m_dateTime.ToString(m_timeFormat, CultureInfo.InvariantCulture);
        m_dateLabel.Text = string.IsNullOrEmpty(m_textFormat)
            ? text
            : m_textFormat.Replace("{0}", text, StringComparison.Ordinal);
    }
}
