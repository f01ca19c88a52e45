namespace Movra.Game;

/// <summary>
/// A label that counts seconds down, or up to a limit. It uses real time, so it stays correct during pauses and while
/// its screen is hidden. Each start replaces the previous countdown, whose callbacks are dropped.
/// </summary>
public partial class XCountdown : XUIBehaviour
{
    private const float FlashSeconds = 0.5f;
    private const int FlashStartSeconds = 5;

    private static readonly Color s_red = new(1, 0, 0);

    private double m_lastCountdownTime;
    private bool m_countsUp;
    private int m_maxSeconds;
    private int m_endSeconds;
    private int m_updateInterval;
    private int m_secondsSinceUpdate;
    private StdCallbackFunc? m_cb;
    private StdCallbackFunc? m_updateCallback;
    private ColorTween? m_lblFlashTween;

    /// <summary>
    /// How the countdown runs. "Timer" also calls a callback at regular intervals, "Special" ends before 0, and
    /// "SpecialTimer" does both.
    /// </summary>
    public enum STATE
    {
        RUN = 0,
        Timer = 1,
        Special = 2,
        SpecialTimer = 3,
        OVER = 4,
    }

    public enum MODE
    {
        H_M_S = 0,
        M_S = 1,
        H_M = 2,
        D_H_M_S = 3,
        S = 4,
    }

    public STATE m_state { get; private set; } = STATE.OVER;

    public MODE m_mode { get; private set; } = MODE.H_M_S;

    /// <summary>The seconds that are left or, when counting up, the seconds reached.</summary>
    public int remainingSeconds { get; private set; }

    /// <summary>The colour that the label gets at each start.</summary>
    public Color m_color { get; set; } = Color.White;

    /// <summary>
    /// Whether the label keeps the colour of its template. Set it where the usual colour is too dark for the
    /// background.
    /// </summary>
    public bool keepsColor { get; set; }

    /// <summary>Whether durations of a day or more show only days and hours. Set it for narrow labels.</summary>
    public bool omitsMinutes { get; set; }

    public string? before_string { get; set; }

    public string? after_string { get; set; }

    /// <summary>A text in which "{0}" is replaced with the time.</summary>
    public string? stringFormatStr { get; set; }

    /// <summary>
    /// Whether the label flashes red during the last five seconds. It goes on flashing until the next start or <see
    /// cref="StopCountDown"/>.
    /// </summary>
    public bool flash { get; set; }

    /// <summary>The label's colour if a start doesn't specify one.</summary>
    protected virtual string defaultColor => ColorConst.DarkGreyColor;

    public void StartCountdown(int seconds, MODE mode, StdCallbackFunc? cb, bool isResetLabelColor = true,
        string? resetLabelColor = null)
    {
        if (isResetLabelColor && !keepsColor)
            m_color = XColorTable.BBCodeToColor(resetLabelColor ?? defaultColor);
        Begin(seconds, mode, cb);
    }

    public void StartCountdown(DateTime startTime, DateTime endTime, MODE mode, StdCallbackFunc? cb) =>
        StartCountdown(XDateEx.GetSecondsBetween(startTime, endTime), mode, cb);

    public void StartCountdown(int seconds, StdCallbackFunc? cb, bool isResetLabelColor = true) =>
        StartCountdown(seconds, GetModeBySeconds(seconds), cb, isResetLabelColor);

    public void StartCountdown(int seconds, MODE mode) => StartCountdown(seconds, mode, null);

    public void ResetTo(int seconds) => StartCountdown(seconds, null);

    /// <summary>
    /// Counts down, and also calls <c>updateCb</c> at once and then every <c>update_time</c> seconds.
    /// </summary>
    public void StartCountdownTimer(int seconds, MODE mode, int update_time, StdCallbackFunc updateCb,
        StdCallbackFunc? cb)
    {
        StartCountdown(seconds, mode, cb);
        BeginTimer(STATE.Timer, update_time, updateCb);
    }

    /// <summary>
    /// Counts down, but ends as soon as only <c>reduceTime</c> seconds are left, for example when finishing a job
    /// becomes free.
    /// </summary>
    public void StartCountdownSpecial(
        int showSeconds, int reduceTime, MODE mode, StdCallbackFunc? cb, bool isResetLabelColor = true,
        string? resetLabelColor = null)
    {
        StartCountdown(showSeconds, mode, cb, isResetLabelColor, resetLabelColor);
        (m_state, m_endSeconds) = (STATE.Special, reduceTime);
    }

    public void StartCountdownSpecialTimer(
        int showSeconds, int reduceTime, MODE mode, StdCallbackFunc? cb, int update_time, StdCallbackFunc timer_cb)
    {
        StartCountdown(showSeconds, mode, cb);
        m_endSeconds = reduceTime;
        BeginTimer(STATE.SpecialTimer, update_time, timer_cb);
    }

    /// <summary>Counts up from the given seconds.</summary>
    /// <param name="maxSeconds">The number at which the count ends. By default, it ends one second after the
    /// start.</param>
    public void StartIncrease(int seconds, MODE mode, StdCallbackFunc? cb, int maxSeconds = -1)
    {
        m_maxSeconds = maxSeconds == -1 ? seconds : maxSeconds;
        Begin(Math.Min(seconds, m_maxSeconds), mode, cb, isIncrease: true);
    }

    public void StartIncrease(DateTime startTime, DateTime endTime, MODE mode, StdCallbackFunc? cb,
        int maxSeconds = -1) =>
            StartIncrease(XDateEx.GetSecondsBetween(startTime, endTime), mode, cb, maxSeconds);

    /// <summary>Ends the countdown without calling its callback. The label keeps its text.</summary>
    public void StopCountDown()
    {
        m_cb = null;
        before_string = after_string = "";
        StopFlash();
        m_state = STATE.OVER;
    }

    /// <summary>Sets the colour that the label gets at the next start, unless that start sets another one.</summary>
    public void SetLabelColor(Color color) => m_color = color;

    public string GetTimeString()
    {
        var text = GetTimeString(m_mode, remainingSeconds, before_string, after_string, stringFormatStr);
        return omitsMinutes && remainingSeconds >= SecondsPerDay ? text.Split(':')[0] + "h" : text;
    }

    protected override void OnCreated()
    {
        if (Object.GetComponent<Label>() is { } label)
            label.TabularDigits = true;
        if (keepsColor && FindColoredText() is { } coloredText)
            m_color = coloredText.Color;
    }

    protected override void OnStart()
    {
    }

    protected override void SmartUpdate()
    {
        if (m_state == STATE.OVER)
            return;
        ReduceRemainingSeconds();
        Show(GetTimeString());
        if (m_state is STATE.Timer or STATE.SpecialTimer && ++m_secondsSinceUpdate >= m_updateInterval)
        {
            m_secondsSinceUpdate = 0;
            m_updateCallback?.Invoke();
            if (m_state == STATE.OVER)
                return;
        }
        if (flash && remainingSeconds == FlashStartSeconds)
            StartFlash();
        // Only a countdown ends at 0. When counting up from 0, the number can still be 0 here, because in a sped-up
        // game the first update can come before a second has passed.
        if (remainingSeconds == (m_countsUp ? m_maxSeconds : 0)
            || (m_state is STATE.Special or STATE.SpecialTimer && remainingSeconds <= m_endSeconds))
            End();
    }

    /// <summary>
    /// Changes the count by the number of seconds that have passed, rounded to a whole number. The next call corrects
    /// the rounding error.
    /// </summary>
    protected virtual int ReduceRemainingSeconds()
    {
        var passed = (int)Math.Round(Time.RealNow - m_lastCountdownTime);
        if (passed < 1)
            return remainingSeconds;
        m_lastCountdownTime += passed;
        return remainingSeconds = m_countsUp
            ? Math.Min(m_maxSeconds, remainingSeconds + passed)
            : Math.Max(0, remainingSeconds - passed);
    }

    protected virtual void Show(string text)
    {
        if (Object.GetComponent<Label>() is { } label)
            label.Text = text;
    }

    /// <summary>Returns the component whose colour the countdown sets.</summary>
    protected virtual IHasColor? FindColoredText() => Object.GetComponent<Label>();

    private void Begin(int seconds, MODE mode, StdCallbackFunc? cb, bool isIncrease = false)
    {
        m_mode = mode;
        remainingSeconds = Math.Max(0, seconds);
        m_cb = cb;
        m_countsUp = isIncrease;
        m_lastCountdownTime = Time.RealNow;
        m_secondsSinceUpdate = 0;
        StopFlash();
        Show(GetTimeString());
        if (FindColoredText() is { } coloredText)
            coloredText.Color = m_color;
        m_waitInterval = 1;
        StartSmartUpdate();
        m_state = STATE.RUN;
    }

    private void BeginTimer(STATE state, int interval, StdCallbackFunc updateCallback)
    {
        (m_state, m_updateInterval, m_updateCallback) = (state, interval, updateCallback);
        updateCallback();
    }

    private void End()
    {
        m_state = STATE.OVER;
        var cb = m_cb;
        m_cb = null;
        if (cb != null)
            ZubBridge.WithBackgroundRequests(cb.Invoke);
    }

    private void StartFlash()
    {
        m_lblFlashTween = ColorTween.Begin(Object, FlashSeconds, s_red);
        m_lblFlashTween.Repeat = TweenRepeat.PingPong;
    }

    private void StopFlash()
    {
        if (m_lblFlashTween != null)
            m_lblFlashTween.Enabled = false;
    }
}
