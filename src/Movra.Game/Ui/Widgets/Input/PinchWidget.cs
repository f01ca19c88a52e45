namespace Movra.Game;

/// <summary>
/// Reads how far two fingers move apart or together, and the mouse wheel, over the screen that it belongs to.
/// </summary>
public abstract class PinchWidget : XUIBehaviour
{
    private float m_scaleMaxDistance;
    private float m_lastDistance;
    private XUI? xui;

    public bool isUseMouseWheel { get; set; }

    protected override void OnStart()
    {
        base.OnStart();
        m_scaleMaxDistance = (int)UIMgr.desktopFullSize.Y / 2;
        xui = Object.GetComponentInParent<XUI>();
    }

    protected override void OnRenderFrameUpdate()
    {
        var events = PointerEvents.Current;
        if (events.Touches is [var a, var b])
        {
            if (a.Current != null && b.Current != null && (IsElsewhere(a) || IsElsewhere(b)))
                return;
            var distance = Vector2.Distance(a.Position, b.Position);
            var change = m_lastDistance == 0 ? 0 : distance - m_lastDistance;
            m_lastDistance = distance;
            OnZoom(change / m_scaleMaxDistance, (a.Position + b.Position) / 2);
            return;
        }
        m_lastDistance = 0;
        var wheel = isUseMouseWheel ? InputState.Current.Axis("Mouse ScrollWheel") : 0;
        if (wheel == 0)
            OnRest();
        else if (!IsElsewhere(events.Touch))
            OnZoom(2 * wheel, Center(events.Touch.Position));
    }

    /// <param name="change">The part of the whole range: positive apart or forward, 0 while the fingers rest.</param>
    /// <param name="center">The pixel between the fingers.</param>
    protected abstract void OnZoom(float change, Vector2 center);

    /// <summary>Neither fingers nor wheel do anything.</summary>
    protected virtual void OnRest()
    {
    }

    private bool IsElsewhere(PointerTouch touch) =>
        touch.Current is { IsDestroyed: false } go && go.GetComponentInParent<XUI>() is { } screen && screen != xui;

    private static Vector2 Center(Vector2 pixel)
    {
        var application = GameHost.Current.Application;
        var isInside = pixel.X >= 0 && pixel.X <= application.ScreenWidth && pixel.Y >= 0
            && pixel.Y <= application.ScreenHeight;
        return isInside ? pixel : new Vector2(application.ScreenWidth / 2, application.ScreenHeight / 2);
    }
}
