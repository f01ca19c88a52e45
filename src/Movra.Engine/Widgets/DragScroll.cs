using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>Makes drags and wheel turns on its object move a scroll view that lies elsewhere.</summary>
public sealed class DragScroll : Component, IDragReceiver, IPressReceiver, IScrollReceiver
{
    /// <summary>The view to move; null for the nearest above.</summary>
    public ScrollView? View { get; set; }

    /// <summary>Hears each drag, after the content has moved.</summary>
    [NotInTemplate]
    public Action<Vector2>? Dragged { get; set; }

    private ScrollView? Target => View != null ? View : Object.GetComponentInParent<ScrollView>();

    void IPressReceiver.OnPress(bool pressed) => Target?.Press(pressed);

    bool IDragReceiver.OnDragStarted() => Target is IDragReceiver view && view.OnDragStarted();

    void IDragReceiver.OnDragged(Vector2 pixels)
    {
        Target?.Drag(pixels);
        Dragged?.Invoke(pixels);
    }

    void IDragReceiver.OnDragEnded() => (Target as IDragReceiver)?.OnDragEnded();

    void IScrollReceiver.OnScroll(Vector2 steps) => Target?.Scroll(steps);
}
