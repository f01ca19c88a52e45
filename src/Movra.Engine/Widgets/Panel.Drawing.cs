using System.Numerics;
using System.Runtime.InteropServices;
using Movra.Engine.Drawing;

namespace Movra.Engine.Widgets;

public sealed partial class Panel
{
    /// <summary>Frames without a move after which a widget is drawn on whole pixels again.</summary>
    private const int FramesToRest = 3;

    private readonly List<WidgetBatch> _batches = [];
    private int _batchCount;
    private bool _batchesChanged = true;
    private float _pixelsPerUnit;
    private float _textPixelsPerUnit;
    private float _scale = 1;
    private float _seenScale = 1;
    private int _scaledAt;
    private int _glyphVersion;
    private Rect _extent;
    private int _lookFrame = -1;
    private long _look;

    /// <summary>The render queue of its first widgets.</summary>
    [NotInTemplate]
    public int StartQueue { get; private set; } = FirstQueue;

    /// <summary>The runs that it was drawn in last: one draw call each.</summary>
    public int DrawCalls => _batchCount;

    /// <summary>The pixels that texts are drawn with for one of its units.</summary>
    internal float TextPixelsPerUnit =>
        (Root is { } root ? root.TextPixelsPerUnit : UIRoot.DefaultPixelsPerUnit) * _scale;

    /// <summary>Its alpha with that of all above it.</summary>
    internal float InheritedAlpha
    {
        get
        {
            var alpha = _alpha;
            for (var r = ParentBox; r is not null; r = r.ParentBox)
                alpha *= r is Panel panel ? panel._alpha : r is Widget widget ? widget.Alpha : 1;
            return alpha;
        }
    }

    /// <summary>
    /// Brings what is drawn up to date at once, for widgets that were changed after the frame's layout.
    /// </summary>
    public void Refresh()
    {
        if (!GameHost.Current.HasWindow)
            return;
        if (WidgetLayout.NeedsUpdate)
            WidgetLayout.Current.Update();
        CollectWidgets();
        FollowScale();
        var pixels = Root is { } root ? root.PixelsPerUnit * _scale : 0;
        var textPixels = TextPixelsPerUnit;
        if ((_pixelsPerUnit, _textPixelsPerUnit) != (pixels, textPixels))
        {
            (_pixelsPerUnit, _textPixelsPerUnit) = (pixels, textPixels);
            _batchesChanged = true;
        }
        // Widgets that have just come back may have been hidden when the glyphs moved.
        if (_batchesChanged || _glyphVersion != GlyphAtlas.Current.Version)
        {
            _glyphVersion = GlyphAtlas.Current.Version;
            foreach (var widget in CollectionsMarshal.AsSpan(_widgets))
                widget.FollowGlyphs(_glyphVersion);
        }
        if (!_batchesChanged)
            UpdateWidgets();
        if (_batchesChanged)
            BuildBatches();
    }

    internal int NumberQueues(int queue, int step)
    {
        StartQueue = queue;
        for (var i = 0; i < _batchCount; i++, queue += step)
            _batches[i].RenderQueue = queue;
        return _batchCount == 0 ? queue + step : queue;
    }

    /// <summary>
    /// The panel's placement, shifted by less than a pixel so that whole pixels of its content fall on whole pixels.
    /// </summary>
    internal Matrix4x4 SnappedToWorld(in DrawContext context)
    {
        var toWorld = Transform.LocalToWorld;
        if (!context.Camera.IsOrthographic || !IsUpright(toWorld))
            return toWorld;
        var (width, height) = (context.Camera.PixelWidth, context.Camera.PixelHeight);
        var clip = Vector4.Transform(new Vector4(toWorld.Translation, 1), context.View * context.Projection);
        var x = (clip.X / 2 + 0.5f) * width;
        var y = (clip.Y / 2 + 0.5f) * height;
        var pixel = 2 * context.Camera.OrthographicSize / height;
        toWorld.M41 += (MathF.Round(x) - x) * pixel;
        toWorld.M42 += (MathF.Round(y) - y) * pixel;
        return toWorld;
    }

    /// <summary>
    /// The area in the world that is shown (left, bottom, right, top), cut with that of the panels above; false when
    /// nothing is. Right edge left of the left one: no bounds.
    /// </summary>
    internal bool TryGetClip(out Vector4 area, out Vector4 softness)
    {
        area = new Vector4(1, 1, -1, -1);
        softness = Vector4.Zero;
        var clipped = false;
        Span<Vector3> corners = stackalloc Vector3[4];
        for (LayoutBox? r = this; r is not null; r = r.ParentBox)
        {
            if (r is not Panel { _clips: true } panel)
                continue;
            panel.GetWorldCorners(corners);
            var low = Vector3.Min(corners[0], corners[2]);
            var high = Vector3.Max(corners[0], corners[2]);
            if (!clipped)
            {
                area = new Vector4(low.X, low.Y, high.X, high.Y);
                var scale = panel.Transform.WorldScale;
                softness = new Vector4(panel.ClipSoftness.X * scale.X, panel.ClipSoftness.Y * scale.Y, 0, 0);
                clipped = true;
            }
            else
                area = new Vector4(Math.Max(area.X, low.X), Math.Max(area.Y, low.Y), Math.Min(area.Z, high.X),
                    Math.Min(area.W, high.Y));
        }
        return !clipped || (area.X < area.Z && area.Y < area.W);
    }

    /// <summary>
    /// A number that changes with what its widgets have in common in a view: place, fading and the area that is shown.
    /// </summary>
    internal long VisualHash(in DrawContext context)
    {
        if (_lookFrame == Time.Frame)
            return _look;
        _lookFrame = Time.Frame;
        TryGetClip(out var area, out var softness);
        return _look = SceneRenderer.CombineHash(
            HashCode.Combine(Id, InheritedAlpha, area, softness),
            HashCode.Combine(SnappedToWorld(context), context.View, context.Projection));
    }

    /// <summary>
    /// A panel that stays larger or smaller gets texts of that size; one that only grows into view keeps them.
    /// </summary>
    private void FollowScale()
    {
        var scale = Root is { } root ? Transform.WorldScale.Y / root.Transform.WorldScale.Y : 1;
        if (MathF.Abs(scale - _seenScale) > 0.001f)
            (_seenScale, _scaledAt) = (scale, Time.Frame);
        else if (Time.Frame - _scaledAt >= FramesToRest && _seenScale > 0)
            _scale = _seenScale;
    }

    private UIRoot? Root => Object.GetComponentInParent<UIRoot>();

    private static bool IsUpright(in Matrix4x4 m) => MathF.Abs(m.M12) < 1e-6f && MathF.Abs(m.M21) < 1e-6f;

    private void ReleaseBatches()
    {
        foreach (var run in _batches)
            run.Dispose();
        _batches.Clear();
        _batchCount = 0;
        _batchesChanged = true;
    }

    /// <summary>Rewrites the widgets that changed or moved. What no longer fits its place asks for new runs.</summary>
    private void UpdateWidgets()
    {
        var frame = Time.Frame;
        foreach (var widget in CollectionsMarshal.AsSpan(_widgets))
        {
            ref var slot = ref widget.Slot;
            var moved = Follow(widget, frame);
            if (!slot.IsResting && frame - slot.MovedAt >= FramesToRest)
            {
                slot.IsResting = true;
                moved = true;
                widget.OnRested(ScaleOf(slot.ToPanel) * _textPixelsPerUnit);
            }
            if (!moved && !slot.IsChanged)
                continue;
            slot.IsChanged = false;
            var mesh = widget.Mesh;
            if (mesh.QuadCount == 0 && widget.Batch is null)
                continue;
            if (widget.Batch is not { } run
                || mesh.QuadCount > slot.Capacity
                || !run.Takes(widget.MainTexture, widget.OwnMaterial, widget.Object.Layer, 0)
                || !Holds(slot.Area, Share(widget.PlacedArea)))
            {
                _batchesChanged = true;
                return;
            }
            Write(widget, mesh);
        }
    }

    /// <summary>Notes where a widget lies now.</summary>
    /// <returns>Whether it has moved.</returns>
    private bool Follow(Widget widget, int frame)
    {
        ref var slot = ref widget.Slot;
        if (slot.TransformVersion == widget.Transform.Version)
            return false;
        slot.TransformVersion = widget.Transform.Version;
        var from = slot.ToPanel;
        var to = ToPanel(widget);
        if (slot.IsKnown && IsNear(to, from))
            return false;
        slot.ToPanel = to;
        if (!slot.IsKnown)
            return true;
        slot.MovedAt = frame;
        slot.IsResting = false;
        // What keeps its size on the way can have its letters for it at once.
        if (widget.IsText && MathF.Abs(ScaleOf(to) - ScaleOf(from)) < 1e-4f)
            widget.OnRested(ScaleOf(to) * _textPixelsPerUnit);
        return true;
    }

    /// <summary>
    /// Puts each widget into the last run of its texture, unless something that lies in between would end up on the
    /// wrong side.
    /// </summary>
    private void BuildBatches()
    {
        _batchesChanged = false;
        var frame = Time.Frame;
        var used = 0;
        FindExtent();
        foreach (var widget in CollectionsMarshal.AsSpan(_widgets))
        {
            ref var slot = ref widget.Slot;
            var isNew = !slot.IsKnown;
            Follow(widget, frame);
            // What comes as a line or a point is about to grow: its texts must be sharp by then.
            if (isNew)
                (slot.MovedAt, slot.IsResting) = (frame, ScaleOf(slot.ToPanel) >= 0.3f);
            slot.IsKnown = true;
            if (slot.IsResting)
                widget.OnRested(ScaleOf(slot.ToPanel) * _textPixelsPerUnit);
            slot.IsChanged = false;
            widget.Batch = null;
            var mesh = widget.Mesh;
            if (mesh.QuadCount == 0)
                continue;
            // Some room, so that a text that grows by a digit stays in place.
            slot.Capacity = Math.Min(widget.IsText ? mesh.QuadCount + 7 & ~7 : mesh.QuadCount, VertexBuffer.MaxQuads);
            slot.Area = Share(widget.PlacedArea);
            var run = FindBatch(widget, slot.Capacity, slot.Area, ref used);
            run.Take(slot.Area);
            slot.First = run.Reserve(slot.Capacity);
            widget.Batch = run;
            Write(widget, mesh);
        }
        for (var i = used; i < _batchCount; i++)
            _batches[i].End();
        _batchCount = used;
    }

    private WidgetBatch FindBatch(Widget widget, int quads, in Rect area, ref int used)
    {
        var (texture, material, layer) = (widget.MainTexture, widget.OwnMaterial, widget.Object.Layer);
        for (var i = used - 1; i >= 0; i--)
        {
            if (_batches[i].Takes(texture, material, layer, quads))
                return _batches[i];
            if (_batches[i].Overlaps(area))
                break;
        }
        if (used == _batches.Count)
            _batches.Add(new WidgetBatch(this));
        var run = _batches[used++];
        run.Begin(texture, material, layer);
        return run;
    }

    private void Write(Widget widget, WidgetMesh mesh)
    {
        ref var slot = ref widget.Slot;
        var target = widget.Batch!.Write(slot.First, slot.Capacity);
        widget.Batch.HasTones |= widget.Tone != 0;
        var pixels = slot.IsResting ? _pixelsPerUnit : 0;
        mesh.CopyTo(target, slot.ToPanel, widget.InheritedAlpha, widget.Tone, pixels, widget.IsText);
    }

    private void FindExtent()
    {
        var rect = LocalRect;
        foreach (var widget in CollectionsMarshal.AsSpan(_widgets))
        {
            var at = widget.Transform.LocalPosition;
            if (ReferenceEquals(widget.Object.Parent, Object))
                rect = Rect.FromEdges(Math.Min(rect.X, at.X), Math.Min(rect.Y, at.Y), Math.Max(rect.Right, at.X),
                    Math.Max(rect.Top, at.Y));
        }
        _extent = rect;
    }

    /// <summary>A rectangle as parts of the panel's whole content.</summary>
    private Rect Share(in Rect r) =>
        new((r.X - _extent.X) / _extent.Width, (r.Y - _extent.Y) / _extent.Height, r.Width / _extent.Width,
            r.Height / _extent.Height);

    private static bool Holds(in Rect outer, in Rect inner)
    {
        const float slack = 1e-4f;
        return inner.X >= outer.X - slack && inner.Right <= outer.Right + slack
            && inner.Y >= outer.Y - slack && inner.Top <= outer.Top + slack;
    }

    private Matrix3x2 ToPanel(Widget widget)
    {
        if (ReferenceEquals(widget.Object, Object))
            return Matrix3x2.Identity;
        var m = widget.Transform.LocalToWorld * Transform.WorldToLocal;
        return new Matrix3x2(m.M11, m.M12, m.M21, m.M22, m.M41, m.M42);
    }

    private static bool IsNear(in Matrix3x2 a, in Matrix3x2 b) =>
        MathF.Abs(a.M31 - b.M31) + MathF.Abs(a.M32 - b.M32) < 0.01f
        && MathF.Abs(a.M11 - b.M11) + MathF.Abs(a.M12 - b.M12) + MathF.Abs(a.M21 - b.M21)
            + MathF.Abs(a.M22 - b.M22) < 1e-4f;

    private static float ScaleOf(in Matrix3x2 m) => MathF.Sqrt(MathF.Abs(m.GetDeterminant()));
}
