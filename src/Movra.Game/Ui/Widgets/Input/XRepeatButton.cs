namespace Movra.Game;

/// <summary>A button that repeats its click while held, faster and faster.</summary>
public sealed class XRepeatButton : XUIBehaviour, IPressReceiver, IDragReceiver
{
    private const float ExponentStep = 0.25f;
    private const float MaxExponent = 9;

    private float m_exponent = 1;
    private double m_nextClickTime;
    private int m_clickCount;
    private RepeatButtonCallback? m_cb;

    public delegate void RepeatButtonCallback(int clickCount);

    /// <summary>Determines the seconds between clicks: this value to the power of 1.25, 1.5, 1.75 and so on.</summary>
    public float m_interval { get; set; } = 0.2f;

    /// <summary>Seconds from the press to the first repeat.</summary>
    public float m_pressDelay { get; set; } = 0.8f;

    /// <summary>
    /// Sets a callback for the repeated clicks. Without a callback, each repeated click runs the object's own click
    /// handler.
    /// </summary>
    public void SetListener(RepeatButtonCallback? cb) => m_cb = cb;

    public void CancelPress() => StopSmartUpdate();

    void IPressReceiver.OnPress(bool pressed)
    {
        (m_exponent, m_clickCount, m_nextClickTime) = (1, 0, Time.Now + m_pressDelay);
        if (pressed)
            StartSmartUpdate();
        else
            CancelPress();
    }

    bool IDragReceiver.OnDragStarted()
    {
        CancelPress();
        return false;
    }

    void IDragReceiver.OnDragged(Vector2 pixels)
    {
    }

    void IDragReceiver.OnDragEnded()
    {
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_waitInterval = 0.02f;
    }

    protected override void OnDisabled()
    {
        CancelPress();
        base.OnDisabled();
    }

    protected override void SmartUpdate()
    {
        if (Time.Now < m_nextClickTime)
            return;
        m_exponent += ExponentStep;
        m_nextClickTime = Time.Now + (m_exponent > MaxExponent ? 0 : MathF.Pow(m_interval, m_exponent));
        m_clickCount++;
        PointerEvents.Current.ConsumePress();
        if (m_cb is null)
            PointerEvents.Current.ClickOn(Object);
        else
            m_cb(m_clickCount);
    }
}
