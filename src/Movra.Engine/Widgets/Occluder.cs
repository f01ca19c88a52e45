using System.Numerics;
using Movra.Engine.Drawing;

namespace Movra.Engine.Widgets;

/// <summary>
/// Marks the widget on its object as opaque. While the widget fills the window, nothing behind it is drawn.
/// </summary>
public sealed class Occluder : Component
{
    /// <summary>
    /// Returns the camera and the render queue that draw the widget if it fills the window and is fully opaque;
    /// otherwise null.
    /// </summary>
    internal (Camera Camera, int Queue)? FindCoverage()
    {
        if (Object.GetComponent<Widget>() is not { Batch: { } batch, Panel: { } panel } widget
            || widget.InheritedAlpha * panel.InheritedAlpha < 1
            || Object.GetComponentInParent<UIRoot>() is not { Camera: { } camera } root
            || !panel.TryGetClip(out var clip, out _))
            return null;
        Span<Vector3> widgetCorners = stackalloc Vector3[4];
        Span<Vector3> rootCorners = stackalloc Vector3[4];
        widget.GetWorldCorners(widgetCorners);
        root.Panel.GetWorldCorners(rootCorners);
        var (low, high) =
            (Vector3.Max(widgetCorners[0], widgetCorners[1] with { Y = widgetCorners[3].Y }),
                Vector3.Min(widgetCorners[2], widgetCorners[3] with { Y = widgetCorners[1].Y }));
        if (clip.X < clip.Z)
            (low, high) =
                (Vector3.Max(low, new Vector3(clip.X, clip.Y, 0)), Vector3.Min(high, new Vector3(clip.Z, clip.W, 0)));
        var tolerance = root.Transform.WorldScale.X / 10;
        var fills = Math.Max(low.X - rootCorners[0].X, low.Y - rootCorners[0].Y) < tolerance
            && Math.Max(rootCorners[2].X - high.X, rootCorners[2].Y - high.Y) < tolerance;
        return fills ? (camera, batch.RenderQueue) : null;
    }

    protected internal override void OnEnabled() => PanelList.Current.Add(this);

    protected internal override void OnDisabled() => PanelList.Current.Remove(this);
}
