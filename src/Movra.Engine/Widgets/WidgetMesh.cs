using System.Numerics;

namespace Movra.Engine.Widgets;

/// <summary>
/// The quads of one widget in its own space, each with its corners bottom left, top left, top right, bottom right.
/// </summary>
public sealed class WidgetMesh
{
    private WidgetVertex[] _vertices = [];

    public int QuadCount { get; private set; }

    /// <summary>The corners of all quads added so far. Code that extends a widget may change them.</summary>
    public Span<WidgetVertex> Vertices => _vertices.AsSpan(0, QuadCount * 4);

    public void Clear() => QuadCount = 0;

    /// <summary>Reserves memory for a total number of quads.</summary>
    public void Reserve(int quadCount)
    {
        if (quadCount * 4 > _vertices.Length)
            Array.Resize(ref _vertices, Math.Max(quadCount * 4, _vertices.Length * 2));
    }

    public void AddQuad(in Rect rect, in Rect uv, Color color) => AddQuad(rect, uv, color, color);

    /// <summary>Adds a quad with a gradient from its lower to its upper edge.</summary>
    public void AddQuad(in Rect rect, in Rect uv, Color bottom, Color top)
    {
        var v = AddVertices();
        var (low, high) = (PackColor(bottom), PackColor(top));
        SetVertex(ref v[0], rect.X, rect.Y, uv.X, uv.Y, low);
        SetVertex(ref v[1], rect.X, rect.Top, uv.X, uv.Top, high);
        SetVertex(ref v[2], rect.Right, rect.Top, uv.Right, uv.Top, high);
        SetVertex(ref v[3], rect.Right, rect.Y, uv.Right, uv.Y, low);
    }

    /// <summary>Adds a quad of any shape, given by four corners and their texture coordinates.</summary>
    public void AddQuad(ReadOnlySpan<Vector2> corners, ReadOnlySpan<Vector2> uvs, Color color)
    {
        var v = AddVertices();
        var packed = PackColor(color);
        for (var i = 0; i < 4; i++)
            SetVertex(ref v[i], corners[i].X, corners[i].Y, uvs[i].X, uvs[i].Y, packed);
    }

    /// <summary>The rectangle around all quads.</summary>
    internal Rect Bounds
    {
        get
        {
            var low = new Vector2(float.MaxValue);
            var high = new Vector2(float.MinValue);
            foreach (ref readonly var v in Vertices)
            {
                low = Vector2.Min(low, v.Position);
                high = Vector2.Max(high, v.Position);
            }
            return Rect.FromEdges(low.X, low.Y, high.X, high.Y);
        }
    }

    /// <summary>
    /// Copies the quads into the panel's buffer and clears the rest of the target. Unless <paramref
    /// name="pixelsPerUnit"/> is 0, the edges are aligned with whole pixels. A text is only moved as a whole, so that
    /// the distances between its letters don't change.
    /// </summary>
    internal void CopyTo(Span<WidgetVertex> target, in Matrix3x2 toPanel, float alpha, uint tone, float pixelsPerUnit,
        bool isText)
    {
        var source = Vertices[..Math.Min(Vertices.Length, target.Length)];
        var m = toPanel;
        if (pixelsPerUnit > 0 && isText)
        {
            m.M31 = MathF.Round(m.M31 * pixelsPerUnit) / pixelsPerUnit;
            m.M32 = MathF.Round(m.M32 * pixelsPerUnit) / pixelsPerUnit;
        }
        var snapsToPixels = pixelsPerUnit > 0 && !isText && m.M12 == 0 && m.M21 == 0;
        var fade = (uint)(alpha * 256 + 0.5f);
        for (var i = 0; i < source.Length; i++)
        {
            ref readonly var from = ref source[i];
            ref var to = ref target[i];
            to = from;
            to.Position = Vector2.Transform(from.Position, m);
            if (snapsToPixels)
                to.Position = new Vector2(MathF.Round(to.Position.X * pixelsPerUnit) / pixelsPerUnit,
                    MathF.Round(to.Position.Y * pixelsPerUnit) / pixelsPerUnit);
            if (fade < 256)
                to.Color = from.Color & 0xffffff | ((from.Color >> 24) * fade >> 8) << 24;
            to.Tone = tone;
        }
        target[source.Length..].Clear();
    }

    internal static uint PackColor(Color color) =>
        ToByte(color.R) | ToByte(color.G) << 8 | ToByte(color.B) << 16 | ToByte(color.A) << 24;

    /// <summary>
    /// Sets the second texture coordinates of each corner to its position within a rectangle, from 0 to 1.
    /// </summary>
    internal void SetUv2(in Rect rect)
    {
        foreach (ref var v in Vertices)
            v.Uv2 = new Vector2((v.Position.X - rect.X) / rect.Width, (v.Position.Y - rect.Y) / rect.Height);
    }

    private static uint ToByte(float component) => (uint)(Math.Clamp(component, 0, 1) * 255 + 0.5f);

    private static void SetVertex(ref WidgetVertex vertex, float x, float y, float u, float v, uint color)
    {
        vertex.Position = new Vector2(x, y);
        vertex.Uv = new Vector2(u, v);
        vertex.Color = color;
    }

    private Span<WidgetVertex> AddVertices()
    {
        Reserve(++QuadCount);
        return _vertices.AsSpan(QuadCount * 4 - 4, 4);
    }
}
