namespace Movra.Game;

/// <summary>A countdown that also calls back every two seconds.</summary>
public sealed class XCastleCountDown : XCountdown
{
    private const int m_interval = 2;

    private StdCallbackFunc? m_updateCb;
    private int fixedCount;

    public void StartCountdownAndIntervalUpdate(int seconds, MODE mode, StdCallbackFunc? overCb,
        StdCallbackFunc? updateCb)
    {
        m_updateCb = updateCb;
        StartCountdown(seconds, mode, overCb, true, "636363");
    }

    public void StartCountdownAndIntervalUpdate(
        DateTime startTime, DateTime endTime, MODE mode, StdCallbackFunc? overCb, StdCallbackFunc? updateCb)
    {
        m_updateCb = updateCb;
        StartCountdown(startTime, endTime, mode, overCb);
    }

    protected override void SmartUpdate()
    {
        base.SmartUpdate();
        if (++fixedCount < m_interval || IsPaused())
            return;
        fixedCount = 0;
        m_updateCb?.Invoke();
    }
}
