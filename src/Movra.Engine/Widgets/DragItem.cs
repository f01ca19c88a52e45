using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>
/// Something that can be picked up and dropped on another object. It follows the pointer in front of everything else in
/// its panel; where it goes after the drop is up to the subclass.
/// </summary>
public class DragItem : Component, IDragReceiver
{
    private const int LiftedDepth = 1000;

    private bool _isLifted;
    private bool _hadTouchArea;

    /// <summary>Off for an item that stays while only the drag is of interest.</summary>
    public bool FollowsPointer { get; set; } = true;

    /// <summary>Leaves drags that run more than 70 degrees off the vertical to the scroll view below.</summary>
    public bool OnlyVertical { get; set; }

    public bool IsDragged => _isLifted;

    bool IDragReceiver.OnDragStarted()
    {
        var way = PointerEvents.Current.Touch.TotalDelta;
        if (OnlyVertical && MathF.Abs(way.X) > MathF.Abs(way.Y) * MathF.Tan(70 * Rotations.ToRadians))
            return false;
        Lift(true);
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
        var surface = PointerEvents.Current.Touch.Current;
        Lift(false);
        OnDropped(surface);
    }

    /// <summary>The item has been picked up.</summary>
    protected virtual void OnDragStart()
    {
    }

    protected virtual void OnDragMove(Vector2 pixels)
    {
    }

    /// <summary>The item was let go over an object, or over none.</summary>
    protected virtual void OnDropped(SceneObject? surface)
    {
    }

    protected internal override void OnDisabled()
    {
        if (_isLifted)
            Lift(false);
    }

    /// <summary>While it is held it lies in front and can't be touched, so that what lies under it can.</summary>
    private void Lift(bool lifted)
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
