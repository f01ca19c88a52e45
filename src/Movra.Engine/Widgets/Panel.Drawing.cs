using System.Numerics;
using System.Runtime.InteropServices;
using Movra.Engine.Drawing;

namespace Movra.Engine.Widgets;

public sealed partial class Panel
{
    /// <summary>
    /// The number of frames without movement after which a widget is aligned with whole pixels again.
    /// </summary>
    private const int FramesToRest = 3;

    private readonly List<WidgetBatch> _batches = [];
    private int _batchCount;
    private bool _batchesChanged = true;
    private float _pixelsPerUnit;
    private float _textPixelsPerUnit;
    private float _textScale = 1;
    private float _lastScale = 1;
    private int _scaleChangedAt;
    private int _glyphVersion;
    private Rect _extent;
    private int _visualHashFrame = -1;
    private long _visualHash;

    /// <summary>The render queue of the panel's first batch.</summary>
    [NotInTemplate]
    public int StartQueue { get; private set; } = LowestQueue;

    /// <summary>The number of batches in the last drawing. Each is one draw call.</summary>
    public int DrawCalls => _batchCount;

    /// <summary>The resolution at which the panel's texts are drawn, in pixels per unit.</summary>
    internal float TextPixelsPerUnit =>
        (Root is { } root ? root.TextPixelsPerUnit : UIRoot.DefaultPixelsPerUnit) * _textScale;

    /// <summary>The panel's alpha multiplied by that of all widgets and panels that contain it.</summary>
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
    /// Updates the layout and the panel's quads now. Called before each drawing; code that changes widgets during the
    /// drawing has to call it again.
    /// </summary>
    public void Refresh()
    {
        if (!GameHost.Current.HasWindow)
            return;
        if (WidgetLayout.NeedsUpdate)
            WidgetLayout.Current.Update();
        CollectWidgets();
        UpdateTextScale();
        var pixelsPerUnit = Root is { } root ? root.PixelsPerUnit * _textScale : 0;
        var textPixelsPerUnit = TextPixelsPerUnit;
        if ((_pixelsPerUnit, _textPixelsPerUnit) != (pixelsPerUnit, textPixelsPerUnit))
        {
            (_pixelsPerUnit, _textPixelsPerUnit) = (pixelsPerUnit, textPixelsPerUnit);
            _batchesChanged = true;
        }
        // Also updates the glyph versions when the batches have changed, because widgets that have just been shown
        // again may have outdated glyphs.
        if (_batchesChanged || _glyphVersion != GlyphAtlas.Current.Version)
        {
            _glyphVersion = GlyphAtlas.Current.Version;
            foreach (var widget in CollectionsMarshal.AsSpan(_widgets))
                widget.UpdateGlyphVersion(_glyphVersion);
        }
        if (!_batchesChanged)
            UpdateWidgets();
        if (_batchesChanged)
            BuildBatches();
    }

    internal int AssignQueues(int queue, int step)
    {
        StartQueue = queue;
        for (var i = 0; i < _batchCount; i++, queue += step)
            _batches[i].RenderQueue = queue;
        return _batchCount == 0 ? queue + step : queue;
    }

    /// <summary>
    /// Returns the panel's transform to world space, shifted by less than a pixel to align the content with the
    /// window's pixels.
    /// </summary>
    internal Matrix4x4 GetSnappedTransform(in DrawContext context)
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
    /// Finds the area in world space (left, bottom, right, top) that this panel and the panels that contain it leave
    /// visible. Returns false if nothing is visible. If no panel clips, the result is an inverted rectangle whose right
    /// edge is smaller than its left edge.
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
    /// Returns a hash of everything that affects all widgets of the panel: transform, alpha, visible area and camera.
    /// </summary>
    internal long GetVisualHash(in DrawContext context)
    {
        if (_visualHashFrame == Time.Frame)
            return _visualHash;
        _visualHashFrame = Time.Frame;
        TryGetClip(out var area, out var softness);
        return _visualHash = SceneRenderer.CombineHash(
            HashCode.Combine(Id, InheritedAlpha, area, softness),
            HashCode.Combine(GetSnappedTransform(context), context.View, context.Projection));
    }

    /// <summary>
    /// Adjusts the resolution of the texts to the panel's scale once the scale has stopped changing, so that opening
    /// animations don't draw new glyphs for each size.
    /// </summary>
    private void UpdateTextScale()
    {
        var scale = Root is { } root ? Transform.WorldScale.Y / root.Transform.WorldScale.Y : 1;
        if (MathF.Abs(scale - _lastScale) > 0.001f)
            (_lastScale, _scaleChangedAt) = (scale, Time.Frame);
        else if (Time.Frame - _scaleChangedAt >= FramesToRest && _lastScale > 0)
            _textScale = _lastScale;
    }

    private UIRoot? Root => Object.GetComponentInParent<UIRoot>();

    private static bool IsUpright(in Matrix4x4 m) => MathF.Abs(m.M12) < 1e-6f && MathF.Abs(m.M21) < 1e-6f;

    private void ReleaseBatches()
    {
        foreach (var batch in _batches)
            batch.Dispose();
        _batches.Clear();
        _batchCount = 0;
        _batchesChanged = true;
    }

    /// <summary>
    /// Rewrites the quads of widgets that have changed or moved. If a widget no longer fits into its batch, all batches
    /// will be rebuilt.
    /// </summary>
    private void UpdateWidgets()
    {
        var frame = Time.Frame;
        foreach (var widget in CollectionsMarshal.AsSpan(_widgets))
        {
            ref var slot = ref widget.Slot;
            var moved = TrackMovement(widget, frame);
            if (!slot.IsResting && frame - slot.LastMovedFrame >= FramesToRest)
            {
                slot.IsResting = true;
                moved = true;
                widget.OnScaleSettled(ScaleOf(slot.ToPanel) * _textPixelsPerUnit);
            }
            if (!moved && !slot.IsChanged)
                continue;
            slot.IsChanged = false;
            var mesh = widget.Mesh;
            if (mesh.QuadCount == 0 && widget.Batch is null)
                continue;
            if (widget.Batch is not { } batch
                || mesh.QuadCount > slot.Capacity
                || !batch.Accepts(widget.MainTexture, widget.OwnMaterial, widget.Object.Layer, 0)
                || !Contains(slot.Area, ToFractions(widget.CoveredAreaInPanel)))
            {
                _batchesChanged = true;
                return;
            }
            WriteQuads(widget, mesh);
        }
    }

    /// <summary>Records where a widget lies now.</summary>
    /// <returns>Whether the widget has moved.</returns>
    private bool TrackMovement(Widget widget, int frame)
    {
        ref var slot = ref widget.Slot;
        if (slot.TransformVersion == widget.Transform.Version)
            return false;
        slot.TransformVersion = widget.Transform.Version;
        var from = slot.ToPanel;
        var to = GetTransformToPanel(widget);
        if (slot.IsInitialized && IsNear(to, from))
            return false;
        slot.ToPanel = to;
        if (!slot.IsInitialized)
            return true;
        slot.LastMovedFrame = frame;
        slot.IsResting = false;
        // Lets a text that moves without changing its size use glyphs drawn for exactly that size.
        if (widget.IsText && MathF.Abs(ScaleOf(to) - ScaleOf(from)) < 1e-4f)
            widget.OnScaleSettled(ScaleOf(to) * _textPixelsPerUnit);
        return true;
    }

    /// <summary>
    /// Adds each widget to the last batch with the same texture and material. Begins a new batch if the widget would
    /// otherwise be drawn behind something that it has to cover.
    /// </summary>
    private void BuildBatches()
    {
        _batchesChanged = false;
        var frame = Time.Frame;
        var newBatchCount = 0;
        UpdateExtent();
        foreach (var widget in CollectionsMarshal.AsSpan(_widgets))
        {
            ref var slot = ref widget.Slot;
            var isNew = !slot.IsInitialized;
            TrackMovement(widget, frame);
            // A new widget that is still very small is about to grow. It counts as moving, so that its texts are drawn
            // for their final size.
            if (isNew)
                (slot.LastMovedFrame, slot.IsResting) = (frame, ScaleOf(slot.ToPanel) >= 0.3f);
            slot.IsInitialized = true;
            if (slot.IsResting)
                widget.OnScaleSettled(ScaleOf(slot.ToPanel) * _textPixelsPerUnit);
            slot.IsChanged = false;
            widget.Batch = null;
            var mesh = widget.Mesh;
            if (mesh.QuadCount == 0)
                continue;
            // Reserves some spare quads, so that a text can grow by a digit without a rebuild of the batches.
            slot.Capacity = Math.Min(widget.IsText ? mesh.QuadCount + 7 & ~7 : mesh.QuadCount, VertexBuffer.MaxQuads);
            slot.Area = ToFractions(widget.CoveredAreaInPanel);
            var batch = FindOrAddBatch(widget, slot.Capacity, slot.Area, ref newBatchCount);
            batch.AddArea(slot.Area);
            slot.FirstQuad = batch.Reserve(slot.Capacity);
            widget.Batch = batch;
            WriteQuads(widget, mesh);
        }
        for (var i = newBatchCount; i < _batchCount; i++)
            _batches[i].End();
        _batchCount = newBatchCount;
    }

    private WidgetBatch FindOrAddBatch(Widget widget, int quadCount, in Rect area, ref int batchCount)
    {
        var (texture, material, layer) = (widget.MainTexture, widget.OwnMaterial, widget.Object.Layer);
        for (var i = batchCount - 1; i >= 0; i--)
        {
            if (_batches[i].Accepts(texture, material, layer, quadCount))
                return _batches[i];
            if (_batches[i].Overlaps(area))
                break;
        }
        if (batchCount == _batches.Count)
            _batches.Add(new WidgetBatch(this));
        var batch = _batches[batchCount++];
        batch.Begin(texture, material, layer);
        return batch;
    }

    private void WriteQuads(Widget widget, WidgetMesh mesh)
    {
        ref var slot = ref widget.Slot;
        var target = widget.Batch!.GetWritableVertices(slot.FirstQuad, slot.Capacity);
        widget.Batch.HasTones |= widget.Tone != 0;
        var pixelsPerUnit = slot.IsResting ? _pixelsPerUnit : 0;
        mesh.CopyTo(target, slot.ToPanel, widget.InheritedAlpha, widget.Tone, pixelsPerUnit, widget.IsText);
    }

    private void UpdateExtent()
    {
        var rect = LocalRect;
        foreach (var widget in CollectionsMarshal.AsSpan(_widgets))
        {
            var position = widget.Transform.LocalPosition;
            if (ReferenceEquals(widget.Object.Parent, Object))
                rect = Rect.FromEdges(Math.Min(rect.X, position.X), Math.Min(rect.Y, position.Y),
                    Math.Max(rect.Right, position.X), Math.Max(rect.Top, position.Y));
        }
        _extent = rect;
    }

    /// <summary>
    /// Converts a rectangle to fractions of the panel's extent, an area around the panel and its children.
    /// </summary>
    private Rect ToFractions(in Rect r) =>
        new((r.X - _extent.X) / _extent.Width, (r.Y - _extent.Y) / _extent.Height, r.Width / _extent.Width,
            r.Height / _extent.Height);

    private static bool Contains(in Rect outer, in Rect inner)
    {
        const float tolerance = 1e-4f;
        return inner.X >= outer.X - tolerance && inner.Right <= outer.Right + tolerance
            && inner.Y >= outer.Y - tolerance && inner.Top <= outer.Top + tolerance;
    }

    private Matrix3x2 GetTransformToPanel(Widget widget)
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
