namespace Movra.Game;

/// <summary>
/// An area that scrolls a horizontal and a vertical scroll view. Each movement of a drag scrolls the view that matches
/// its main direction.
/// </summary>
public class XDragScrollViewList : XSmartBehaviour, IPressReceiver, IDragReceiver, IScrollReceiver
{
    private bool mPressed;

    public ScrollView? m_XScrollView { get; set; }

    public ScrollView? m_YScrollView { get; set; }

    /// <summary>Whether a view can't be dragged while the other one is scrolled beyond its ends.</summary>
    public bool OutOfBounds { get; set; } = true;

    public bool dontScrollWhenMultiTouch { get; set; }

    void IPressReceiver.OnPress(bool pressed)
    {
        mPressed = pressed;
        CallBoth(pressed, static (view, pressed) => view.Press(pressed));
    }

    bool IDragReceiver.OnDragStarted()
    {
        CallBoth(0, static (view, _) => ((IDragReceiver)view).OnDragStarted());
        return true;
    }

    void IDragReceiver.OnDragged(Vector2 pixels)
    {
        var (view, other) = MathF.Abs(pixels.X) >= MathF.Abs(pixels.Y)
            ? (m_XScrollView, m_YScrollView)
            : (m_YScrollView, m_XScrollView);
        if (view == null
            || (OutOfBounds && other != null && other.IsOutOfBounds)
            || (dontScrollWhenMultiTouch && PointerEvents.Current.Touches.Count > 1))
            return;
        view.Drag(pixels);
    }

    void IDragReceiver.OnDragEnded() => CallBoth(0, static (view, _) => ((IDragReceiver)view).OnDragEnded());

    void IScrollReceiver.OnScroll(Vector2 steps) => CallBoth(steps, static (view, steps) => view.Scroll(steps));

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (mPressed)
            CallBoth(0, static (view, _) => view.Press(false));
        mPressed = false;
    }

    private void CallBoth<T>(T argument, Action<ScrollView, T> call)
    {
        if (m_XScrollView != null)
            call(m_XScrollView, argument);
        if (m_YScrollView != null)
            call(m_YScrollView, argument);
    }
}
