using System.Numerics;
using System.Runtime.InteropServices;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;

namespace Movra.Engine.Widgets;

/// <summary>
/// Widgets of one panel that share texture, material and layer, and so are drawn with a single draw call.
/// </summary>
internal sealed class WidgetBatch(Panel panel) : IDrawable
{
    private const int CellsPerSide = 64;

    private static readonly ShaderProperty s_clipArea = "clipArea";
    private static readonly ShaderProperty s_clipSoftness = "clipSoftness";

    /// <summary>
    /// If a batch has more widgets than this, overlaps are only checked with a coarse grid, which is faster but less
    /// exact.
    /// </summary>
    private const int MaxAreas = 2000;

    /// <summary>
    /// How much a change raises the instability counter, which falls by 1 in each frame without a change. Above this
    /// value the batch isn't cached. So a clock that ticks once a second is cached, but a moving widget isn't.
    /// </summary>
    private const int InstabilityPerChange = 10;

    /// <summary>
    /// The maximum of the instability counter, so that a batch can be cached again a few frames after its last change.
    /// </summary>
    private const int MaxInstability = InstabilityPerChange + 3;

    /// <summary>
    /// The cost of a draw call apart from its pixels, as a fraction of the cost of filling the window.
    /// </summary>
    private const float CallCost = 0.05f;

    /// <summary>
    /// Counts the changes of all batches. A changed batch uses the count as its version, so no two batches ever have
    /// the same one.
    /// </summary>
    private static int s_changeCount;

    private readonly ulong[] _coveredCells = new ulong[CellsPerSide];
    private readonly List<Rect> _areas = [];
    private WidgetVertex[] _vertices = [];
    private VertexBuffer? _buffer;
    private bool _changed;
    private int _version;
    private long _visualHash;
    private long _measuredHash;
    private int _instability;

    public Texture? Texture { get; private set; }

    public IWidgetMaterial? Material { get; private set; }

    public int Layer { get; private set; }

    public int RenderQueue { get; set; }

    public int QuadCount { get; private set; }

    public bool IsListed { get; private set; }

    /// <summary>Whether any widget in the batch is grey or bright.</summary>
    public bool HasTones { get; set; }

    public void Begin(Texture? texture, IWidgetMaterial? material, int layer)
    {
        (Texture, Material, Layer) = (texture, material, layer);
        QuadCount = 0;
        HasTones = false;
        Array.Clear(_coveredCells);
        _areas.Clear();
        MarkChanged();
        if (!IsListed)
            SceneRenderer.Current.Add(this);
        IsListed = true;
    }

    public void End()
    {
        if (IsListed)
            SceneRenderer.Current.Remove(this);
        IsListed = false;
        Texture = null;
        Material = null;
    }

    public void Dispose()
    {
        End();
        _buffer?.Dispose();
    }

    public bool Accepts(Texture? texture, IWidgetMaterial? material, int layer, int quadCount) =>
        ReferenceEquals(Texture, texture) && ReferenceEquals(Material, material) && Layer == layer
        && QuadCount + quadCount <= VertexBuffer.MaxQuads;

    /// <summary>Reserves some quads and returns the index of the first one.</summary>
    public int Reserve(int quadCount)
    {
        var first = QuadCount;
        QuadCount += quadCount;
        if (QuadCount * 4 > _vertices.Length)
            Array.Resize(ref _vertices, (int)BitOperations.RoundUpToPowerOf2((uint)QuadCount * 4));
        return first;
    }

    public Span<WidgetVertex> GetWritableVertices(int firstQuad, int quadCount)
    {
        MarkChanged();
        return _vertices.AsSpan(firstQuad * 4, quadCount * 4);
    }

    /// <summary>
    /// Whether a widget of the batch overlaps an area, given as fractions (0 to 1) of the panel's extent.
    /// </summary>
    public bool Overlaps(in Rect area)
    {
        var (mask, from, to) = CellsOf(area);
        for (var row = from; row <= to; row++)
            if ((_coveredCells[row] & mask) != 0)
                return _areas.Count > MaxAreas || OverlapsAny(area);
        return false;
    }

    public void AddArea(in Rect area)
    {
        var (mask, from, to) = CellsOf(area);
        for (var row = from; row <= to; row++)
            _coveredCells[row] |= mask;
        _areas.Add(area);
    }

    /// <summary>The cost of drawing the batch, as a fraction of the cost of filling the window.</summary>
    public float FillCost { get; private set; }

    /// <summary>
    /// Updates the instability counter, and returns whether the batch changes seldom enough to be drawn from a cached
    /// picture.
    /// </summary>
    /// <param name="hash">A hash of everything that affects what the batch looks like.</param>
    public bool UpdateStability(in DrawContext context, out long hash)
    {
        hash = SceneRenderer.CombineHash(panel.GetVisualHash(context), _version);
        if (Texture is { } texture)
            hash = SceneRenderer.CombineHash(hash, texture.Id * 31L + texture.PixelVersion);
        var isDynamic = Texture is RenderTexture;
        if (Material is Material material)
        {
            hash = SceneRenderer.CombineHash(hash, material.Id * 31L + material.VisualVersion);
            isDynamic |= material.IsDynamic;
        }
        _instability = hash == _visualHash
            ? Math.Max(0, _instability - 1) : Math.Min(_instability + InstabilityPerChange, MaxInstability);
        _visualHash = hash;
        if (isDynamic || _instability > InstabilityPerChange)
            return false;
        if (hash != _measuredHash)
            (FillCost, _measuredHash) = (MeasureFillCost(context), hash);
        return true;
    }

    /// <summary>
    /// Marks the squares of the camera's image that this batch draws into. The array lists the squares row by row from
    /// the bottom.
    /// </summary>
    public void MarkCoveredSquares(in DrawContext context, bool[] squares, int columns, int squareSize)
    {
        var toPixels = ToPixels(context);
        for (var quad = 0; quad < QuadCount; quad++)
            if (TryGetPixelBounds(quad, toPixels, context, out var low, out var high))
                for (var row = (int)low.Y / squareSize; row * squareSize < high.Y; row++)
                    squares.AsSpan(row * columns)[((int)low.X / squareSize)
                        ..(int)MathF.Ceiling(high.X / squareSize)].Fill(true);
    }

    private float MeasureFillCost(in DrawContext context)
    {
        var toPixels = ToPixels(context);
        var pixels = 0f;
        for (var quad = 0; quad < QuadCount; quad++)
            if (TryGetPixelBounds(quad, toPixels, context, out var low, out var high))
                pixels += (high.X - low.X) * (high.Y - low.Y);
        return CallCost + pixels / (context.Camera.PixelWidth * context.Camera.PixelHeight);
    }

    private Matrix3x2 ToPixels(in DrawContext context)
    {
        var m = panel.GetSnappedTransform(context) * context.View * context.Projection;
        var half = new Vector2(context.Camera.PixelWidth, context.Camera.PixelHeight) / 2;
        return new Matrix3x2(m.M11, m.M12, m.M21, m.M22, m.M41, m.M42) * Matrix3x2.CreateScale(half)
            * Matrix3x2.CreateTranslation(half);
    }

    /// <summary>
    /// Finds the rectangle of pixels that a quad covers. Returns false if the quad lies outside the window.
    /// </summary>
    private bool TryGetPixelBounds(int quad, in Matrix3x2 toPixels, in DrawContext context, out Vector2 low,
        out Vector2 high)
    {
        (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (ref readonly var corner in _vertices.AsSpan(quad * 4, 4))
        {
            var position = Vector2.Transform(corner.Position, toPixels);
            (low, high) = (Vector2.Min(low, position), Vector2.Max(high, position));
        }
        low = Vector2.Max(low, Vector2.Zero);
        high = Vector2.Min(high, new Vector2(context.Camera.PixelWidth, context.Camera.PixelHeight));
        return low.X < high.X && low.Y < high.Y;
    }

    private void MarkChanged()
    {
        _changed = true;
        _version = ++s_changeCount;
    }

    private bool OverlapsAny(in Rect area)
    {
        foreach (ref readonly var other in CollectionsMarshal.AsSpan(_areas))
            if (other.Overlaps(area))
                return true;
        return false;
    }

    public void Draw(in DrawContext context)
    {
        if (QuadCount == 0 || panel.InheritedAlpha <= 0 || !panel.TryGetClip(out var area, out var softness))
            return;
        if (_changed)
        {
            _changed = false;
            _buffer ??= new VertexBuffer(dynamic: true,
                new VertexAttribute(VertexAttribute.PositionSlot, 2), VertexAttribute.Uv, VertexAttribute.Uv2,
                VertexAttribute.Color, new VertexAttribute(VertexAttribute.ExtraSlot, 4, IsBytes: true));
            _buffer.Write<WidgetVertex>(_vertices.AsSpan(0, QuadCount * 4));
        }
        var pixels = GetVisiblePixels(area, context);
        var needsFullShader = HasTones || softness != Vector4.Zero || (area.X < area.Z && pixels is null);
        var shader = Material?.Use() ?? UseDefaultShader(needsFullShader);
        shader.Set(Shader.World, panel.GetSnappedTransform(context));
        shader.Set(Shader.MainTexture, Texture);
        shader.Set(Shader.MainColor, new Color(1, 1, 1, panel.InheritedAlpha));
        shader.Set(s_clipArea, area);
        shader.Set(s_clipSoftness, softness);
        var device = GraphicsDevice.Current;
        device.SetScissor(pixels);
        _buffer!.DrawQuads(0, QuadCount);
        device.SetScissor(null);
    }

    /// <summary>
    /// Returns the visible area in pixels, so that the graphics device can skip everything outside it. Returns null if
    /// no panel clips or the camera isn't orthographic.
    /// </summary>
    private static Rect? GetVisiblePixels(Vector4 area, in DrawContext context)
    {
        if (area.X >= area.Z || !context.Camera.IsOrthographic)
            return null;
        var size = new Vector2(context.Camera.PixelWidth, context.Camera.PixelHeight);
        var toClip = context.View * context.Projection;
        var low = Vector4.Transform(new Vector4(area.X, area.Y, 0, 1), toClip);
        var high = Vector4.Transform(new Vector4(area.Z, area.W, 0, 1), toClip);
        var from = Vector2.Clamp(Pixel(low), Vector2.Zero, size);
        var to = Vector2.Clamp(Pixel(high), Vector2.Zero, size);
        return Rect.FromEdges(MathF.Round(from.X), MathF.Round(from.Y), MathF.Round(to.X), MathF.Round(to.Y));

        Vector2 Pixel(Vector4 clip) => (new Vector2(clip.X, clip.Y) / 2 + new Vector2(0.5f)) * size;
    }

    /// <summary>
    /// Activates the default shader. The full version supports grey, bright and softly clipped widgets; the plain one
    /// is faster.
    /// </summary>
    private static Shader UseDefaultShader(bool full)
    {
        var shader = Shader.Find(full ? "Unlit/Transparent Colored" : "Widget");
        shader.Use();
        return shader;
    }

    private static (ulong Mask, int From, int To) CellsOf(in Rect area)
    {
        var left = Cell(area.X);
        var right = Cell(area.Right);
        var mask = (ulong.MaxValue >> (CellsPerSide - 1 - (right - left))) << left;
        return (mask, Cell(area.Y), Cell(area.Top));

        static int Cell(float fraction) => Math.Clamp((int)(fraction * CellsPerSide), 0, CellsPerSide - 1);
    }
}
