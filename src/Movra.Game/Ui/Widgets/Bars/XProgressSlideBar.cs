namespace Movra.Game;

/// <summary>A timed bar that can pause.</summary>
public class XProgressSlideBar : TimedSlideBar
{
    private StdCallbackFunc? m_secCb;
    private int m_lastSeconds;

    /// <summary>Fills within some seconds.</summary>
    public void StartProgress(int seconds) => StartProgress(seconds, true);

    /// <param name="isCountDown">On to fill, off to empty.</param>
    public void StartProgress(int seconds, bool isCountDown) => SlideWhole(seconds, isCountDown);

    /// <summary>Runs through the last seconds of a longer time.</summary>
    /// <param name="isProgress">On to show what is left and empty, off to show what has passed and fill.</param>
    public void StartProgress(int seconds, int totalSeconds, bool isProgress) =>
        SlideRest(seconds, totalSeconds, isProgress);

    /// <inheritdoc cref="TimedSlideBar.SetFormat"/>
    public void FormatBarInfoText(XProgressTextFormat? cb) => SetFormat(cb is null ? null : cb.Invoke);

    public void Stop(bool needCb = false)
    {
        m_state = STATE.STOP_SLIDE;
        if (needCb)
            OnArrived();
    }

    public void Paused() => m_state = STATE.PAUSED_SLIDE;

    public void Play()
    {
        if (m_state == STATE.PAUSED_SLIDE)
            TakeMissedTime();
        m_state = STATE.START_SLIDE;
    }

    /// <summary>Runs at the start and then each second, until the bar arrives.</summary>
    public void SecCallBack(StdCallbackFunc? cb) => (m_secCb, m_lastSeconds) = (cb, -1);

    protected override void OnRenderFrameUpdate()
    {
        if (m_secCb != null && m_state == STATE.START_SLIDE && (int)Math.Ceiling(secondsLeft) is var left
            && left != m_lastSeconds)
        {
            m_lastSeconds = left;
            m_secCb();
        }
        base.OnRenderFrameUpdate();
    }

    protected override void OnArrived()
    {
        m_secCb = null;
        base.OnArrived();
    }
}
