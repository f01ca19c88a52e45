namespace Movra.Game;

/// <summary>
/// Base of widgets that zoom by pinching with two fingers or with the mouse wheel. Ignores input on other screens.
/// </summary>
public abstract class PinchWidget : XUIBehaviour
{
    /// <summary>The fraction of the remaining range by which one step of the mouse wheel zooms.</summary>
    private const float WheelStep = 0.25f;

    private float m_fullRangeDistance;
    private float m_lastDistance;
    private XUI? m_screen;

    public bool isUseMouseWheel { get; set; }

    protected override void OnStart()
    {
        base.OnStart();
        m_fullRangeDistance = (int)UIMgr.desktopFullSize.Y / 2;
        m_screen = Object.GetComponentInParent<XUI>();
    }

    protected override void OnRenderFrameUpdate()
    {
        var events = PointerEvents.Current;
        if (events.Touches is [var a, var b])
        {
            if (a.Hovered != null && b.Hovered != null && (IsOnOtherScreen(a) || IsOnOtherScreen(b)))
                return;
            var distance = Vector2.Distance(a.Position, b.Position);
            var change = m_lastDistance == 0 ? 0 : distance - m_lastDistance;
            m_lastDistance = distance;
            OnZoom(change / m_fullRangeDistance, (a.Position + b.Position) / 2);
            return;
        }
        m_lastDistance = 0;
        var wheel = isUseMouseWheel ? InputState.Current.GetAxis("Mouse ScrollWheel") : 0;
        if (wheel == 0)
            OnIdle();
        else if (!IsOnOtherScreen(events.Pointer))
            OnZoom(WheelStep * wheel, GetZoomCenter(events.Pointer.Position));
    }

    /// <param name="change">The zoom as a fraction of the whole range. Positive when the fingers spread or the wheel
    /// turns forward, 0 while two fingers rest.</param>
    /// <param name="center">The point between the fingers, or the position of the mouse pointer, in pixels.</param>
    protected abstract void OnZoom(float change, Vector2 center);

    /// <summary>Called in each frame without a two-finger touch or a turn of the mouse wheel.</summary>
    protected virtual void OnIdle()
    {
    }

    private bool IsOnOtherScreen(PointerTouch touch) =>
        touch.Hovered is { IsDestroyed: false } touched && touched.GetComponentInParent<XUI>() is { } screen
        && screen != m_screen;

    private static Vector2 GetZoomCenter(Vector2 pointer)
    {
        var application = GameHost.Current.Application;
        var isInside = pointer.X >= 0 && pointer.X <= application.ScreenWidth && pointer.Y >= 0
            && pointer.Y <= application.ScreenHeight;
        return isInside ? pointer : new Vector2(application.ScreenWidth / 2, application.ScreenHeight / 2);
    }
}
