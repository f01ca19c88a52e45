namespace Movra.Game;

/// <summary>Calls a function repeatedly while a button is held.</summary>
public sealed class XHoldOnEx : XSmartBehaviour
{
    private float m_wait;
    private float m_once_time;
    private bool m_is_start_HoldOn_routine;
    private int m_times;
    private XUIEventCallback? m_cb;
    private XUIEventCallback? m_end_cb;

    /// <summary>Starts or stops the repetition. Call it from a button's press handler.</summary>
    /// <param name="start">Seconds before the first call.</param>
    /// <param name="interval">Seconds between two calls. 0 means as often as possible, every 0.1 seconds.</param>
    /// <param name="cb">Called with the number of the call as "times", starting with 1.</param>
    /// <param name="endCb">Called on the release, with "times" one higher than the number of calls.</param>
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

    /// <summary>Ends the hold without calling the end callback.</summary>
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
        // Allows for rounding errors, because the time is the sum of many steps of 0.1 seconds.
        if (m_wait > 0.01f)
            return;
        m_wait = Math.Max(0, m_once_time);
        PointerEvents.Current.ConsumePress();
        // Increases the number after the callback. If the callback ends the hold, the end callback gets the same
        // number.
        m_cb!.Callback(JsonTree.Create("times", m_times));
        m_times++;
    }
}
