using System.Numerics;
using Movra.Engine.Drawing;

namespace Movra.Engine.Widgets;

/// <summary>
/// Says that the widget on its object lets nothing shine through: while that fills the window, nothing behind it is
/// drawn.
/// </summary>
public sealed class Occluder : Component
{
    /// <summary>The camera and the queue that draw it, while it fills the window and is not fading.</summary>
    internal (Camera Camera, int Queue)? Find()
    {
        if (Object.GetComponent<Widget>() is not { Batch: { } run, Panel: { } panel } widget
            || widget.InheritedAlpha * panel.InheritedAlpha < 1
            || Object.GetComponentInParent<UIRoot>() is not { Camera: { } camera } root
            || !panel.TryGetClip(out var clip, out _))
            return null;
        Span<Vector3> own = stackalloc Vector3[4];
        Span<Vector3> desktop = stackalloc Vector3[4];
        widget.GetWorldCorners(own);
        root.Panel.GetWorldCorners(desktop);
        var (low, high) =
            (Vector3.Max(own[0], own[1] with { Y = own[3].Y }), Vector3.Min(own[2], own[3] with { Y = own[1].Y }));
        if (clip.X < clip.Z)
            (low, high) =
                (Vector3.Max(low, new Vector3(clip.X, clip.Y, 0)), Vector3.Min(high, new Vector3(clip.Z, clip.W, 0)));
        var slack = root.Transform.WorldScale.X / 10;
        var fills = Math.Max(low.X - desktop[0].X, low.Y - desktop[0].Y) < slack
            && Math.Max(desktop[2].X - high.X, desktop[2].Y - high.Y) < slack;
        return fills ? (camera, run.RenderQueue) : null;
    }

    protected internal override void OnEnabled() => PanelList.Current.Add(this);

    protected internal override void OnDisabled() => PanelList.Current.Remove(this);
}
