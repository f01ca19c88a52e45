/*
 * Adds a second callback to a countdown: both start methods store it before handing over to the
 * base class, and SmartUpdate then counts the updates and invokes it once two of them have passed.
 */
namespace Movra.Game;

/// <summary>A countdown that also calls back every two seconds.</summary>
public sealed class XCastleCountDown : XCountdown
{
    private const int m_interval = 2;

    private StdCallbackFunc? m_onInterval;
    private int m_ticks;

    public void StartCountdownAndIntervalUpdate(int seconds, MODE mode, StdCallbackFunc? onEnd,
        StdCallbackFunc? onInterval)
    {
        m_onInterval = onInterval;
        StartCountdown(seconds, mode, onEnd, true, "636363");
    }

    public void StartCountdownAndIntervalUpdate(
        DateTime startTime, DateTime endTime, MODE mode, StdCallbackFunc? onEnd, StdCallbackFunc? onInterval)
    {
        m_onInterval = onInterval;
        StartCountdown(startTime, endTime, mode, onEnd);
    }

    protected override void SmartUpdate()
    {
        base.SmartUpdate();
        // Updates are counted even during a pause, so the callback can fire at the first update
        // after it.
        if (++m_ticks < m_interval || IsPaused())
            return;
        m_ticks = 0;
        m_onInterval?.Invoke();
    }
}
