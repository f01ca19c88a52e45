using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>
/// Lets the player scroll a panel's content by dragging it, with the mouse wheel or with a scroll bar. The content
/// glides on after a drag, and springs back if it has been moved beyond its ends.
/// </summary>
[TemplateKind("scroll", typeof(Panel), typeof(TouchArea))]
public sealed partial class ScrollView : Component, IDragReceiver, IScrollReceiver
{
    private const float Friction = 4;
    private const float MinSpeed = 8;
    private const float WheelStep = 90;

    /// <summary>
    /// The number of frames between two checks of the content's size. Checking it in every frame would take too much
    /// time.
    /// </summary>
    private const int FramesPerCheck = 10;

    private Panel? _panel;
    private Vector2 _speed;
    private bool _isDragged;
    private bool _isMoving;
    private bool _wasJustEnabled;

    public bool Horizontal { get; set; }

    public bool Vertical { get; set; } = true;

    /// <summary>How much of its speed the content keeps when a drag ends; 0 stops it at once.</summary>
    public float MomentumAmount { get; set; } = 1;

    /// <summary>Whether the content can't be dragged beyond its ends.</summary>
    public bool IsStiff { get; set; }

    /// <summary>
    /// Whether content that has been moved beyond its ends springs back. False if other code scrolls to a resting
    /// position, for example to the centre of a page.
    /// </summary>
    public bool StaysInBounds { get; set; } = true;

    /// <summary>Whether a press on the content stops it from gliding.</summary>
    public bool TakesPresses { get; set; } = true;

    /// <summary>Whether the view returns to the start of its content each time it is shown.</summary>
    public bool Rewinds { get; set; }

    public ScrollBar? HorizontalBar
    {
        get;
        set
        {
            field = value;
            value?.Attach(this, horizontal: true);
        }
    }

    public ScrollBar? VerticalBar
    {
        get;
        set
        {
            field = value;
            value?.Attach(this, horizontal: false);
        }
    }

    /// <summary>The speed of the gliding content, in units per second.</summary>
    [NotInTemplate]
    public Vector2 Momentum
    {
        get => _speed;
        set => _speed = value;
    }

    [NotInTemplate]
    public Action? DragStarted { get; set; }

    [NotInTemplate]
    public Action? DragFinished { get; set; }

    /// <summary>Called when the mouse wheel scrolls the content.</summary>
    [NotInTemplate]
    public Action? WheelTurned { get; set; }

    /// <summary>Called after every movement of the content: by dragging, gliding, springs or code.</summary>
    [NotInTemplate]
    public Action? Moved { get; set; }

    /// <summary>Called when the content has come to rest after a drag or glide.</summary>
    [NotInTemplate]
    public Action? Stopped { get; set; }

    public Panel Panel => _panel is { IsDestroyed: false } ? _panel : _panel = Object.GetOrAddComponent<Panel>();

    public bool IsDragged => _isDragged;

    /// <summary>Moves the content by a distance in units. The visible area stays in place.</summary>
    public void MoveContent(Vector2 units)
    {
        if (units == Vector2.Zero)
            return;
        Panel.MoveContent(units);
        UpdateBars();
        Moved?.Invoke();
    }

    public void StopMomentum() => _speed = Vector2.Zero;

    /// <summary>Handles a press on the content, or on another object that scrolls this view.</summary>
    public void Press(bool pressed)
    {
        if (!pressed || !TakesPresses)
            return;
        StopMomentum();
        Object.GetComponent<PanelSpring>()?.Stop();
    }

    /// <summary>
    /// Scrolls by the pixels that the pointer has been dragged over the content, or over another object that scrolls
    /// this view.
    /// </summary>
    public void Drag(Vector2 pixels)
    {
        var units = RestrictToAxes(pixels * UnitsPerPixel);
        // Slows the content down when it is dragged further beyond its end, or stops it if the view is stiff.
        var excess = FindOverscroll();
        if (excess.X * units.X < 0)
            units.X *= IsStiff ? 0 : 0.4f;
        if (excess.Y * units.Y < 0)
            units.Y *= IsStiff ? 0 : 0.4f;
        _speed = Vector2.Lerp(_speed, units / Math.Max(Time.RealDelta, 0.001f), 0.4f);
        _draggedAt = Time.RealNow;
        MoveContent(units);
        if (IsStiff)
            RestrictWithinBounds(instant: true);
    }

    /// <summary>
    /// Handles turns of the mouse wheel over the content, or over another object that scrolls this view.
    /// </summary>
    public void Scroll(Vector2 steps)
    {
        if (!Vertical)
            steps = new Vector2(steps.X != 0 ? steps.X : -steps.Y, 0);
        steps = RestrictToAxes(steps);
        if (steps == Vector2.Zero)
            return;
        Object.GetComponent<PanelSpring>()?.Stop();
        _speed -= steps * WheelStep * Friction;
        WheelTurned?.Invoke();
    }

    private double _draggedAt;

    bool IDragReceiver.OnDragStarted()
    {
        var delta = PointerEvents.Current.Pointer.TotalDelta;
        var isAcross = Horizontal != Vertical && Horizontal != MathF.Abs(delta.X) > MathF.Abs(delta.Y);
        // Leaves the drag to the scroll view that contains this one if this view can't scroll in the drag's direction
        // or has nothing to scroll.
        var hasOuter = Object.Parent is { } parent && parent.GetComponentInParent<ScrollView>() is not null;
        if (!Enabled || (hasOuter && (isAcross || !NeedsScrolling)))
            return false;
        _isDragged = _isMoving = true;
        _speed = Vector2.Zero;
        Object.GetComponent<PanelSpring>()?.Stop();
        DragStarted?.Invoke();
        return true;
    }

    void IDragReceiver.OnDragged(Vector2 pixels) => Drag(pixels);

    void IDragReceiver.OnDragEnded()
    {
        _isDragged = false;
        // Stops the content from gliding on if the pointer rested before its release.
        _speed = Time.RealNow - _draggedAt > 0.08 ? Vector2.Zero : _speed * MomentumAmount;
        DragFinished?.Invoke();
    }

    void IScrollReceiver.OnScroll(Vector2 steps) => Scroll(steps);

    protected internal override void OnCreated() => Panel.Clips = true;

    protected internal override void OnEnabled()
    {
        PointerEvents.Current.Pressed += OnAnyPress;
        _wasJustEnabled = true;
        if (Rewinds)
            MoveContent(Panel.ClipOffset);
    }

    protected internal override void OnDisabled()
    {
        PointerEvents.Current.Pressed -= OnAnyPress;
        _isDragged = false;
        StopMomentum();
    }

    protected internal override void OnLateFrame()
    {
        if (_isDragged || Object.GetComponent<PanelSpring>() is { IsRunning: true })
            return;
        if (_wasJustEnabled)
            WidgetLayout.Current.Update();
        if (_wasJustEnabled || Time.Frame % FramesPerCheck == 0)
            UpdateContentSize();
        _wasJustEnabled = false;
        if (_speed != Vector2.Zero)
        {
            _isMoving = true;
            var excess = FindOverscroll();
            var friction = excess == Vector2.Zero ? Friction : Friction * 6;
            MoveContent(Springs.Dampen(ref _speed, friction, Time.RealDelta));
            if (_speed.Length() < MinSpeed)
                _speed = Vector2.Zero;
        }
        else if (!_isMoving)
            return;
        var overscroll = FindOverscroll();
        if (overscroll != Vector2.Zero)
        {
            var step = overscroll.Length() < 0.5f || IsStiff
                ? overscroll : overscroll * Springs.GetApproachFraction(12, Time.RealDelta);
            MoveContent(step);
            if (step != overscroll)
                return;
        }
        if (_speed != Vector2.Zero)
            return;
        _isMoving = false;
        Stopped?.Invoke();
    }

    private Vector2 RestrictToAxes(Vector2 units) => new(Horizontal ? units.X : 0, Vertical ? units.Y : 0);

    private void OnAnyPress(SceneObject? o, bool pressed)
    {
        if (pressed && o is not null && (ReferenceEquals(o, Object) || o.IsDescendantOf(Object)))
            Press(true);
    }

    /// <summary>The number of units that the content moves for each pixel of a drag.</summary>
    private float UnitsPerPixel
    {
        get
        {
            var scale = Object.Parent is { } parent ? parent.Transform.WorldScale.Y : 1;
            return PointerEvents.CameraOf(Object) is { } camera && scale != 0
                ? 2 * camera.OrthographicSize / camera.PixelHeight / scale
                : 1;
        }
    }
}
