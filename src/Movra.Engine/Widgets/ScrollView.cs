using System.Numerics;
using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>
/// Lets the player move a panel's content: by dragging anything in it, by the wheel, or by a scroll bar. The content
/// glides on after a drag and springs back at its ends.
/// </summary>
[TemplateKind("scroll", typeof(Panel), typeof(TouchArea))]
public sealed partial class ScrollView : Component, IDragReceiver, IScrollReceiver
{
    private const float Friction = 4;
    private const float MinSpeed = 8;
    private const float WheelStep = 90;

    /// <summary>
    /// Content changes without notice; looking at all of it in each frame would cost more than it gives.
    /// </summary>
    private const int FramesToLook = 10;

    private Panel? _panel;
    private Vector2 _speed;
    private bool _isDragged;
    private bool _isMoving;
    private bool _isFresh;

    public bool Horizontal { get; set; }

    public bool Vertical { get; set; } = true;

    /// <summary>How far the content glides on after a drag; 0 stops it at once.</summary>
    public float MomentumAmount { get; set; } = 1;

    /// <summary>The content can't be dragged beyond its ends.</summary>
    public bool IsStiff { get; set; }

    /// <summary>
    /// Content that has been moved beyond its ends comes back. Off for pages that each rest in the middle.
    /// </summary>
    public bool StaysInBounds { get; set; } = true;

    /// <summary>A press in the area stops gliding content.</summary>
    public bool TakesPresses { get; set; } = true;

    /// <summary>Each time the view is shown, it begins at the start of its content.</summary>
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

    /// <summary>Units a second that the content glides.</summary>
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

    /// <summary>Runs after every move of the content: by dragging, gliding, springs and code.</summary>
    [NotInTemplate]
    public Action? Moved { get; set; }

    /// <summary>Runs when the content has come to rest after a drag or glide.</summary>
    [NotInTemplate]
    public Action? Stopped { get; set; }

    public Panel Panel => _panel is { IsDestroyed: false } ? _panel : _panel = Object.GetOrAddComponent<Panel>();

    public bool IsDragged => _isDragged;

    /// <summary>Moves the content by some units under the shown area.</summary>
    public void MoveRelative(Vector2 units)
    {
        if (units == Vector2.Zero)
            return;
        Panel.MoveContent(units);
        ShowBars();
        Moved?.Invoke();
    }

    public void StopMomentum() => _speed = Vector2.Zero;

    /// <summary>Takes the press of another object, as if it were in this view.</summary>
    public void Press(bool pressed)
    {
        if (!pressed || !TakesPresses)
            return;
        StopMomentum();
        Object.GetComponent<PanelSpring>()?.Stop();
    }

    /// <summary>Takes the drag of another object: pixels that the pointer moved.</summary>
    public void Drag(Vector2 pixels)
    {
        var units = Allowed(pixels * UnitsPerPixel);
        // Beyond its ends the content follows more and more slowly.
        var excess = Excess();
        if (excess.X * units.X < 0)
            units.X *= IsStiff ? 0 : 0.4f;
        if (excess.Y * units.Y < 0)
            units.Y *= IsStiff ? 0 : 0.4f;
        _speed = Vector2.Lerp(_speed, units / Math.Max(Time.RealDelta, 0.001f), 0.4f);
        _draggedAt = Time.RealNow;
        MoveRelative(units);
        if (IsStiff)
            RestrictWithinBounds(instant: true);
    }

    /// <summary>Takes wheel steps of another object.</summary>
    public void Scroll(Vector2 steps)
    {
        if (!Vertical)
            steps = new Vector2(steps.X != 0 ? steps.X : -steps.Y, 0);
        Object.GetComponent<PanelSpring>()?.Stop();
        _speed += Allowed(-steps * WheelStep * Friction);
    }

    private double _draggedAt;

    bool IDragReceiver.OnDragStarted()
    {
        var way = PointerEvents.Current.Touch.TotalDelta;
        var isAcross = Horizontal != Vertical && Horizontal != MathF.Abs(way.X) > MathF.Abs(way.Y);
        // A view further up may go the way that this one doesn't.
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
        // A pointer that rested before it let go throws nothing.
        _speed = Time.RealNow - _draggedAt > 0.08 ? Vector2.Zero : _speed * MomentumAmount;
        DragFinished?.Invoke();
    }

    void IScrollReceiver.OnScroll(Vector2 steps) => Scroll(steps);

    protected internal override void OnCreated() => Panel.Clips = true;

    protected internal override void OnEnabled()
    {
        PointerEvents.Current.Pressed += OnAnyPress;
        _isFresh = true;
        if (Rewinds)
            MoveRelative(Panel.ClipOffset);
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
        if (_isFresh)
            WidgetLayout.Current.Update();
        if (_isFresh || Time.Frame % FramesToLook == 0)
            FollowContent();
        _isFresh = false;
        if (_speed != Vector2.Zero)
        {
            _isMoving = true;
            var excess = Excess();
            var friction = excess == Vector2.Zero ? Friction : Friction * 6;
            MoveRelative(Springs.Dampen(ref _speed, friction, Time.RealDelta));
            if (_speed.Length() < MinSpeed)
                _speed = Vector2.Zero;
        }
        else if (!_isMoving)
            return;
        var back = Excess();
        if (back != Vector2.Zero)
        {
            var step = back.Length() < 0.5f || IsStiff ? back : back * Springs.Approach(12, Time.RealDelta);
            MoveRelative(step);
            if (step != back)
                return;
        }
        if (_speed != Vector2.Zero)
            return;
        _isMoving = false;
        Stopped?.Invoke();
    }

    private Vector2 Allowed(Vector2 units) => new(Horizontal ? units.X : 0, Vertical ? units.Y : 0);

    private void OnAnyPress(SceneObject? o, bool pressed)
    {
        if (pressed && o is not null && (ReferenceEquals(o, Object) || o.IsDescendantOf(Object)))
            Press(true);
    }

    /// <summary>Units of the content's movement to a pixel of the window.</summary>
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
