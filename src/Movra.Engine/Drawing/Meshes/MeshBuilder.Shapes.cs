using System.Numerics;

namespace Movra.Engine.Drawing;

// Basic shapes, such as boxes, roofs, spheres and cloth.
public sealed partial class MeshBuilder
{
    /// <summary>
    /// Adds a box. <paramref name="top"/> is the size of its upper side as a fraction of the lower side's.
    /// </summary>
    public void AddBox(Vector3 size, Vector2 top)
    {
        Height = size.Y;
        var x = size.X / 2;
        var z = size.Z / 2;
        var h = size.Y;
        var (u, w) = (x * top.X, z * top.Y);
        Vector3 a = new(-x, 0, -z), b = new(x, 0, -z), c = new(x, 0, z), d = new(-x, 0, z);
        Vector3 e = new(-u, h, -w), f = new(u, h, -w), g = new(u, h, w), i = new(-u, h, w);
        AddFace(a, e, f, b);
        AddFace(b, f, g, c);
        AddFace(c, g, i, d);
        AddFace(d, i, e, a);
        AddFace(e, i, g, f);
        AddFace(d, a, b, c);
    }

    /// <summary>Adds a gable roof whose ridge runs along x.</summary>
    public void AddPrism(Vector3 size, float ridge = 1)
    {
        Height = size.Y;
        var (x, z, r) = (size.X / 2, size.Z / 2, size.X / 2 * ridge);
        Vector3 a = new(-x, 0, -z), b = new(x, 0, -z), c = new(x, 0, z), d = new(-x, 0, z), e = new(-r, size.Y, 0),
        f = new(r, size.Y, 0);
        AddFace(a, e, f, b);
        AddFace(c, f, e, d);
        AddFace(b, f, c);
        AddFace(d, e, a);
        AddFace(d, a, b, c);
    }

    /// <summary>Adds a flat rectangle on the ground, visible from above.</summary>
    public void AddPlane(Vector2 size)
    {
        Height = 0;
        var (x, z) = (size.X / 2, size.Y / 2);
        AddFace(new(-x, 0, -z), new(-x, 0, z), new(x, 0, z), new(x, 0, -z));
    }

    /// <summary>
    /// Adds the shape that results from rotating an outline around the y axis. The points of the outline are pairs of
    /// radius (x) and height (y), from the bottom up. Where the outline bends by more than about 40 degrees, the shape
    /// has a visible edge.
    /// </summary>
    public void AddLathe(ReadOnlySpan<Vector2> outline, int sides, bool isSmooth = true)
    {
        if (outline.Length < 2)
            return;
        sides = Math.Clamp(isSmooth ? ReduceSides(sides) : sides, 3, 64);
        Height = outline[^1].Y;
        for (var i = 1; i < outline.Length; i++)
        {
            var (low, high) = (outline[i - 1], outline[i]);
            if (low == high)
                continue;
            var normal = NormalOf(low, high);
            var lowNormal = i > 1 ? Blend(NormalOf(outline[i - 2], low), normal) : normal;
            var highNormal = i + 1 < outline.Length ? Blend(NormalOf(high, outline[i + 1]), normal) : normal;
            AddRing(low, high, lowNormal, highNormal, sides, isSmooth);
        }

        static Vector2 NormalOf(Vector2 from, Vector2 to) =>
            from == to ? Vector2.Zero : Vector2.Normalize(new Vector2(to.Y - from.Y, from.X - to.X));

        static Vector2 Blend(Vector2 neighbour, Vector2 current) =>
            Vector2.Dot(neighbour, current) > 0.75f ? Vector2.Normalize(neighbour + current) : current;
    }

    public void AddSphere(Vector3 size, int sides, bool isSmooth = true)
    {
        sides = Math.Clamp(sides, 4, 48);
        var rings = Math.Max(3, ReduceSides(sides) * 2 / 3);
        Span<Vector2> outline = stackalloc Vector2[rings + 1];
        for (var i = 0; i <= rings; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / rings);
            outline[i] = new Vector2(i == rings ? 0 : sin / 2, (1 - cos) / 2);
        }
        var originalMatrix = Matrix;
        Matrix = Matrix4x4.CreateScale(size) * originalMatrix;
        AddLathe(outline, sides, isSmooth);
        Matrix = originalMatrix;
    }

    /// <summary>
    /// Adds a flat outline (x, y) with a thickness. Seen from the front, its corners are in clockwise order.
    /// </summary>
    public void AddExtrusion(ReadOnlySpan<Vector2> outline, float depth)
    {
        if (outline.Length < 3)
            return;
        Height = 0;
        foreach (var corner in outline)
            Height = Math.Max(Height, corner.Y);
        var z = depth / 2;
        Span<Vector3> front = stackalloc Vector3[outline.Length];
        Span<Vector3> back = stackalloc Vector3[outline.Length];
        for (var i = 0; i < outline.Length; i++)
        {
            front[i] = new Vector3(outline[i], -z);
            back[^(i + 1)] = new Vector3(outline[i], z);
        }
        AddFace(front);
        AddFace(back);
        for (var i = 0; i < outline.Length && depth > 0; i++)
        {
            var (a, b) = (outline[i], outline[(i + 1) % outline.Length]);
            AddFace(new(b, -z), new(a, -z), new(a, z), new(b, z));
        }
    }

    /// <summary>Adds a piece of cloth to the right of the origin, visible from both sides.</summary>
    public void AddCloth(Vector2 size, float flutter, float notch)
    {
        const int Pieces = 6;
        _movesInWind |= flutter != 0;
        Height = size.Y;
        for (var side = -1; side <= 1; side += 2)
        {
            var first = _vertices.Count;
            for (var i = 0; i <= Pieces; i++)
            {
                var fraction = (float)i / Pieces;
                Flutter = flutter * fraction;
                AddVertex(new Vector3(size.X * fraction, 0, 0), new Vector3(0, 0, side));
                AddVertex(new Vector3(size.X * fraction * (i == Pieces ? 1 - notch : 1), size.Y / 2, 0),
                    new Vector3(0, 0, side));
                AddVertex(new Vector3(size.X * fraction, size.Y, 0), new Vector3(0, 0, side));
                for (var half = 0; half < 2 && i > 0; half++)
                {
                    var (low, next) = (first + (i - 1) * 3 + half, first + i * 3 + half);
                    AddTriangle(side < 0 ? low : low + 1, side < 0 ? low + 1 : low, next + 1);
                    AddTriangle(side < 0 ? low : next + 1, side < 0 ? next + 1 : low, next);
                }
            }
        }
        Flutter = 0;
    }

    private void AddRing(Vector2 low, Vector2 high, Vector2 lowNormal, Vector2 highNormal, int sides, bool isSmooth)
    {
        var first = _vertices.Count;
        for (var side = 0; side <= sides; side++)
        {
            var (sin, cos) = MathF.SinCos(side * MathF.Tau / sides);
            Vector3 a = new(low.X * cos, low.Y, low.X * sin), b = new(high.X * cos, high.Y, high.X * sin);
            if (!isSmooth)
            {
                var (nextSin, nextCos) = MathF.SinCos((side + 1) * MathF.Tau / sides);
                if (side < sides)
                    AddFace(a, b, new(high.X * nextCos, high.Y, high.X * nextSin),
                        new(low.X * nextCos, low.Y, low.X * nextSin));
                continue;
            }
            AddVertex(a, new Vector3(lowNormal.X * cos, lowNormal.Y, lowNormal.X * sin));
            AddVertex(b, new Vector3(highNormal.X * cos, highNormal.Y, highNormal.X * sin));
            if (side == 0)
                continue;
            var index = first + side * 2;
            if (high.X > 0)
                AddTriangle(index - 2, index - 1, index + 1);
            if (low.X > 0)
                AddTriangle(index - 2, index + 1, index);
        }
    }
}
