namespace Movra.Game;

/// <summary>A timed bar that can be paused.</summary>
public class XProgressSlideBar : TimedSlideBar
{
    private StdCallbackFunc? m_secCb;
    private int m_lastSeconds;

    /// <summary>Fills the bar within the given seconds.</summary>
    public void StartProgress(int seconds) => StartProgress(seconds, true);

    /// <param name="fills">True to fill the bar, false to empty it.</param>
    public void StartProgress(int seconds, bool fills) => SlideFullRange(seconds, fills);

    /// <summary>Continues a countdown with the given number of seconds left.</summary>
    /// <param name="showsRemaining">True to start at the remaining time and empty the bar, false to start at the
    /// elapsed time and fill it.</param>
    public void StartProgress(int seconds, int totalSeconds, bool showsRemaining) =>
        SlideRemaining(seconds, totalSeconds, showsRemaining);

    /// <inheritdoc cref="TimedSlideBar.SetFormat"/>
    public void FormatBarInfoText(XProgressTextFormat? cb) => SetFormat(cb is null ? null : cb.Invoke);

    /// <param name="needCb">Whether the finish callback is called.</param>
    public void Stop(bool needCb = false)
    {
        m_state = STATE.STOP_SLIDE;
        if (needCb)
            OnTargetReached();
    }

    /// <summary>Pauses the bar.</summary>
    public void Paused() => m_state = STATE.PAUSED_SLIDE;

    public void Play()
    {
        if (m_state == STATE.PAUSED_SLIDE)
            ConsumeMissedTime();
        m_state = STATE.START_SLIDE;
    }

    /// <summary>Sets a callback that runs at the start and then each second until the bar reaches its target.</summary>
    public void SecCallBack(StdCallbackFunc? cb) => (m_secCb, m_lastSeconds) = (cb, -1);

    protected override void OnRenderFrameUpdate()
    {
        if (m_secCb != null && m_state == STATE.START_SLIDE && (int)Math.Ceiling(secondsLeft) is var wholeSeconds
            && wholeSeconds != m_lastSeconds)
        {
            m_lastSeconds = wholeSeconds;
            m_secCb();
        }
        base.OnRenderFrameUpdate();
    }

    protected override void OnTargetReached()
    {
        m_secCb = null;
        base.OnTargetReached();
    }
}
