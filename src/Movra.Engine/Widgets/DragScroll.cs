using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>Passes drags and mouse wheel turns on its object to a scroll view, which then scrolls.</summary>
public sealed class DragScroll : Component, IDragReceiver, IPressReceiver, IScrollReceiver
{
    /// <summary>The scroll view to move; null for the nearest one that contains the object.</summary>
    public ScrollView? View { get; set; }

    /// <summary>Called after each movement of a drag, with the pixels that the pointer has moved.</summary>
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
