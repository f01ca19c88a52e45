namespace Movra.Game;

/// <summary>A joystick that appears where a drag begins. The arrow keys work too.</summary>
[RequiresChild("joystick/centerBtn")]
[RequiresChild("border", typeof(Widget))]
public sealed class XJoystick : XUIBehaviour
{
    /// <summary>Movements of the knob below this fraction of the radius are ignored.</summary>
    private const float DeadZone = 0.1f;

    private int m_radius;
    private bool m_isDragged;
    private XUIEventCallback? m_cb;
    private SceneObject? m_centerBtn;
    private SceneObject? m_joystickObj;

    /// <summary>The direction: x points right and z up, each from -1 to 1.</summary>
    [NotInTemplate]
    public Vector3 dir { get; private set; }

    /// <summary>Sets the callback that receives each new direction as "dir".</summary>
    public void SetCb(XUIEventCallback? cb) => m_cb = cb;

    protected override void OnStart()
    {
        base.OnStart();
        (m_joystickObj, m_centerBtn) = (FindChild("joystick"), FindChild("centerBtn"));
        m_radius = (FindWidget<Widget>("border")?.Width ?? 0) / 2;
        m_joystickObj?.SetActive(false);
    }

    protected override void OnEnabled()
    {
        var events = PointerEvents.Current;
        events.DragStarted += OnDragStarted;
        events.Dragged += OnDragged;
        events.DragEnded += OnDragEnded;
    }

    protected override void OnDisabled()
    {
        var events = PointerEvents.Current;
        events.DragStarted -= OnDragStarted;
        events.Dragged -= OnDragged;
        events.DragEnded -= OnDragEnded;
        // Ends the drag now: a hidden joystick isn't notified when the drag ends, and would still steer when shown
        // again.
        if (m_isDragged && !GlobalManager.isQuitting)
            OnDragEnded(null);
        base.OnDisabled();
    }

    protected override void OnLateRenderFrameUpdate()
    {
        var knob = m_radius > 0 && m_centerBtn is { } center ? center.Transform.LocalPosition / m_radius : default;
        var input = InputState.Current;
        var newDirection = knob.X != 0 || knob.Y != 0
            ? Math.Max(Math.Abs(knob.X), Math.Abs(knob.Y)) > DeadZone ? new Vector3(knob.X, 0, knob.Y) : default
            : new Vector3(input.GetAxis("Horizontal"), 0, input.GetAxis("Vertical"));
        if (newDirection == dir)
            return;
        dir = newDirection;
        m_cb?.Callback(JsonTree.Create("dir", newDirection));
    }

    private void OnDragStarted(SceneObject? obj)
    {
        if (m_joystickObj == null || PointerEvents.Current.Touches is not [var touch, ..] || UIMain.inWorld
            || UIMain.inLevel
            || InputMgr.instance.mainHeroState != InputMgr.enMainHeroState.ManualMove
            || obj?.GetComponentInParent<IPointerBarrier>() is { IsBarrier: true } or UIMain
            || obj?.GetComponentInParent<Button>() != null)
            return;
        m_isDragged = true;
        PointerEvents.Current.ConsumePress();
        var camera = GlobalManager.uiCamera;
        var point = camera.ViewportToWorld(
            new Vector3(touch.Position.X / camera.PixelWidth, touch.Position.Y / camera.PixelHeight, 0)) with { Z = 0 };
        m_joystickObj.Transform.LocalPosition = m_joystickObj.Parent!.Transform.InverseTransformPoint(point);
        Show(true);
    }

    private void OnDragged(SceneObject? obj, Vector2 pixels)
    {
        if (!m_isDragged || m_centerBtn is not { } knob || UIRoot.Current is not { } root)
            return;
        var position = knob.Transform.LocalPosition + new Vector3(pixels / root.PixelsPerUnit, 0);
        knob.Transform.LocalPosition = position.Length() > m_radius ? Vector3.Normalize(position) * m_radius : position;
    }

    private void OnDragEnded(SceneObject? obj)
    {
        m_isDragged = false;
        Show(false);
    }

    private void Show(bool shown)
    {
        if (m_centerBtn != null)
            m_centerBtn.Transform.LocalPosition = Vector3.Zero;
        m_joystickObj?.SetActive(shown);
        GlobalManager.instance.eventService.FireEvent("joystick", JsonTree.Create("show", shown));
    }
}
