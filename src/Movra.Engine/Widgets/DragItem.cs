using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>
/// An object that can be dragged onto another one. While dragged, it follows the pointer in front of everything else in
/// its panel. The subclass decides what happens after the drop.
/// </summary>
public class DragItem : Component, IDragReceiver
{
    private const int LiftedDepth = 1000;

    private bool _isLifted;
    private bool _hadTouchArea;

    /// <summary>Whether the item moves with the pointer. If false, it stays where it is.</summary>
    public bool FollowsPointer { get; set; } = true;

    /// <summary>
    /// Whether drags that run more than 70 degrees off the vertical are ignored, so that a scroll view that contains
    /// the item can handle them.
    /// </summary>
    public bool OnlyVertical { get; set; }

    public bool IsDragged => _isLifted;

    bool IDragReceiver.OnDragStarted()
    {
        var delta = PointerEvents.Current.Pointer.TotalDelta;
        if (OnlyVertical && MathF.Abs(delta.X) > MathF.Abs(delta.Y) * MathF.Tan(70 * Rotations.RadiansPerDegree))
            return false;
        SetLifted(true);
        OnDragStart();
        return true;
    }

    void IDragReceiver.OnDragged(Vector2 pixels)
    {
        if (FollowsPointer && Object.Parent is { } parent && PointerEvents.Current.TryProject(parent, out var point))
            Transform.LocalPosition = new Vector3(point, Transform.LocalPosition.Z);
        OnDragMove(pixels);
    }

    void IDragReceiver.OnDragEnded()
    {
        var surface = PointerEvents.Current.Pointer.Hovered;
        SetLifted(false);
        OnDropped(surface);
    }

    protected virtual void OnDragStart()
    {
    }

    protected virtual void OnDragMove(Vector2 pixels)
    {
    }

    /// <summary>Called when the drag ends, with the object under the pointer, or null if there is none.</summary>
    protected virtual void OnDropped(SceneObject? surface)
    {
    }

    protected internal override void OnDisabled()
    {
        if (_isLifted)
            SetLifted(false);
    }

    /// <summary>
    /// Brings the item to the front and makes it untouchable, so that the object under it can receive the drop. Undoes
    /// both if <paramref name="lifted"/> is false.
    /// </summary>
    private void SetLifted(bool lifted)
    {
        if (_isLifted == lifted)
            return;
        _isLifted = lifted;
        foreach (var widget in Object.GetComponentsInChildren<Widget>())
            widget.Depth += lifted ? LiftedDepth : -LiftedDepth;
        if (Object.GetComponent<TouchArea>() is not { } area)
            return;
        if (lifted)
            _hadTouchArea = area.Enabled;
        area.Enabled = !lifted && _hadTouchArea;
    }
}
