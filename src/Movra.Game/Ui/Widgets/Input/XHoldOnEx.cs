namespace Movra.Game;

/// <summary>Repeats a call while a button is held.</summary>
public sealed class XHoldOnEx : XSmartBehaviour
{
    private float m_wait;
    private float m_once_time;
    private bool m_is_start_HoldOn_routine;
    private int m_times;
    private XUIEventCallback? m_cb;
    private XUIEventCallback? m_end_cb;

    /// <summary>For a button's press handler.</summary>
    /// <param name="start">Seconds before the first call.</param>
    /// <param name="interval">Seconds between two calls; 0 for as often as it goes.</param>
    /// <param name="cb">Hears the number of the call as "times".</param>
    /// <param name="endCb">Hears on the release how many "times" there would have been with one more.</param>
    public void SetHoldOnListener(bool pressed, float start, float interval, XUIEventCallback? cb,
        XUIEventCallback? endCb)
    {
        if (!pressed)
        {
            SetEnd();
            return;
        }
        if (m_is_start_HoldOn_routine)
            return;
        if (cb is null)
            throw new ArgumentNullException(nameof(cb), "m_cb == null");
        m_wait = start;
        m_once_time = interval;
        m_cb = cb;
        m_end_cb = endCb;
        (m_times, m_waitInterval) = (1, 0.1f);
        m_is_start_HoldOn_routine = true;
        StartSmartUpdate();
    }

    public void SetEnd()
    {
        var (wasHeld, times) = (m_is_start_HoldOn_routine, m_times);
        DisableHoldOn();
        if (wasHeld)
            m_end_cb?.Callback(JsonTree.Create("times", times));
    }

    /// <summary>Ends it without calling back.</summary>
    public void DisableHoldOn()
    {
        (m_times, m_is_start_HoldOn_routine) = (0, false);
        StopSmartUpdate();
    }

    protected override void OnDisabled()
    {
        DisableHoldOn();
        base.OnDisabled();
    }

    protected override void SmartUpdate()
    {
        m_wait -= m_waitInterval;
        // The sum of many tenths is never quite whole.
        if (m_wait > 0.01f)
            return;
        m_wait = Math.Max(0, m_once_time);
        PointerEvents.Current.ConsumePress();
        // The call may end the hold, and then counts among its times.
        m_cb!.Callback(JsonTree.Create("times", m_times));
        m_times++;
    }
}
