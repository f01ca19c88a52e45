namespace Movra.Game;

/// <summary>Calls a function repeatedly while a button is held.</summary>
public sealed class XHoldOnEx : XSmartBehaviour
{
    private float m_secondsToNextCall;
    private float m_interval;
    private bool m_isHeld;
    private int m_callNumber;
    private XUIEventCallback? m_cb;
    private XUIEventCallback? m_end_cb;

    /// <summary>Starts or stops the repetition. Call it from a button's press handler.</summary>
    /// <param name="delay">Seconds before the first call.</param>
    /// <param name="interval">Seconds between two calls. 0 means as often as possible, every 0.1 seconds.</param>
    /// <param name="cb">Called with the number of the call as "times", starting with 1.</param>
    /// <param name="endCb">Called on the release, with "times" one higher than the number of calls.</param>
    public void SetHoldOnListener(bool pressed, float delay, float interval, XUIEventCallback? cb,
        XUIEventCallback? endCb)
    {
        if (!pressed)
        {
            SetEnd();
            return;
        }
        if (m_isHeld)
            return;
        if (cb is null)
            throw new ArgumentNullException(nameof(cb), "m_cb == null");
        m_secondsToNextCall = delay;
        m_interval = interval;
        m_cb = cb;
        m_end_cb = endCb;
        (m_callNumber, m_waitInterval) = (1, 0.1f);
        m_isHeld = true;
        StartSmartUpdate();
    }

    /// <summary>Ends the hold and calls the end callback.</summary>
    public void SetEnd()
    {
        var (wasHeld, times) = (m_isHeld, m_callNumber);
        DisableHoldOn();
        if (wasHeld)
            m_end_cb?.Callback(JsonTree.Create("times", times));
    }

    /// <summary>Ends the hold without calling the end callback.</summary>
    public void DisableHoldOn()
    {
        (m_callNumber, m_isHeld) = (0, false);
        StopSmartUpdate();
    }

    protected override void OnDisabled()
    {
        DisableHoldOn();
        base.OnDisabled();
    }

    protected override void SmartUpdate()
    {
        m_secondsToNextCall -= m_waitInterval;
        // Compares with 0.01 instead of 0, because subtracting 0.1 many times causes rounding errors.
        if (m_secondsToNextCall > 0.01f)
            return;
        m_secondsToNextCall = Math.Max(0, m_interval);
        PointerEvents.Current.ConsumePress();
        // Increases the number only after the callback, so that the end callback gets the same number if the callback
        // ends the hold.
        m_cb!.Callback(JsonTree.Create("times", m_callNumber));
        m_callNumber++;
    }
}
