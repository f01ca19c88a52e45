using System.Buffers;
using System.Numerics;
using System.Runtime.Intrinsics;

namespace Movra.Packer.Art;

/// <summary>
/// Finds the nearest triangle of a mesh and its depth for each pixel. The x and y of each vertex are in pixels, and z
/// is its depth.
/// </summary>
internal sealed class DepthBuffer : IDisposable
{
    // Reuses the depth arrays, because allocating an array takes longer than drawing into it. The pool keeps up to 24
    // arrays of each size: enough to draw eight models at once, since each needs three large shadow maps at a time.
    private static readonly ArrayPool<float> s_depthPool = ArrayPool<float>.Create(1 << 22, 24);

    // The number of pixels that are calculated at once. The arrays are longer than the picture by this number, because
    // the last calculation may run past the end of the picture.
    private const int BatchSize = 8;

    /// <param name="depthsOnly">Whether to skip <see cref="NearestTriangles"/>, which then stays empty.</param>
    public DepthBuffer(Vector3[] vertices, int[] triangles, int width, int height, bool depthsOnly = false)
    {
        var depths = Depths = s_depthPool.Rent(width * height + BatchSize);
        var nearest = NearestTriangles = depthsOnly ? []
            : GC.AllocateUninitializedArray<int>(width * height + BatchSize);
        depths.AsSpan(0, width * height).Fill(float.MaxValue);
        Array.Fill(nearest, -1);
        // Fills each triangle row by row, from its left to its right edge. This loop must be fast, because each model
        // needs sixty shadow maps in all.
        for (var t = 0; t < triangles.Length; t += 3)
        {
            var (a, b, c) = (vertices[triangles[t]], vertices[triangles[t + 1]], vertices[triangles[t + 2]]);
            if (a.Y > b.Y)
                (a, b) = (b, a);
            if (b.Y > c.Y)
                (b, c) = (c, b);
            if (a.Y > b.Y)
                (a, b) = (b, a);
            int y = FirstPixelFrom(a.Y, height), end = FirstPixelFrom(c.Y, height);
            if (y >= end)
                continue;
            var (longEdge, upperEdge, lowerEdge) = (new Edge(a, c), new Edge(a, b), new Edge(b, c));
            for (; y < end; y++)
            {
                var middle = y + 0.5f;
                var (left, leftDepth) = longEdge.At(middle);
                var (right, rightDepth) = middle < b.Y ? upperEdge.At(middle) : lowerEdge.At(middle);
                if (left > right)
                    (left, leftDepth, right, rightDepth) = (right, rightDepth, left, leftDepth);
                int x = FirstPixelFrom(left, width), endX = FirstPixelFrom(right, width);
                if (x >= endX)
                    continue;
                var slope = (rightDepth - leftDepth) / (right - left);
                // Calculates eight pixels at once. Pixels beyond the right edge keep their values.
                for (; x < endX; x += BatchSize)
                {
                    var columns = Vector256.Create(x) + Vector256<int>.Indices;
                    var distance = Vector256.ConvertToSingle(columns) + Vector256.Create(0.5f) - Vector256.Create(left);
                    var depth = Vector256.Create(leftDepth) + distance * slope;
                    var depthBatch = depths.AsSpan(y * width + x, BatchSize);
                    var oldDepths = Vector256.Create<float>(depthBatch);
                    var isNearer = Vector256.LessThan(depth, oldDepths)
                        & Vector256.LessThan(columns, Vector256.Create(endX)).AsSingle();
                    Vector256.ConditionalSelect(isNearer, depth, oldDepths).CopyTo(depthBatch);
                    if (depthsOnly)
                        continue;
                    var nearestBatch = nearest.AsSpan(y * width + x, BatchSize);
                    var oldNearest = Vector256.Create<int>(nearestBatch);
                    Vector256.ConditionalSelect(isNearer.AsInt32(), Vector256.Create(t), oldNearest)
                        .CopyTo(nearestBatch);
                }
            }
        }

        static int FirstPixelFrom(float coordinate, int max) =>
            Math.Clamp((int)MathF.Ceiling(coordinate - 0.5f), 0, max);
    }

    /// <summary>The depth of each pixel, row by row. The array may be longer than the picture.</summary>
    public float[] Depths { get; }

    /// <summary>
    /// For each pixel, the index in <c>triangles</c> at which its nearest triangle begins, or -1 if no triangle covers
    /// the pixel.
    /// </summary>
    public int[] NearestTriangles { get; }

    /// <summary>
    /// Returns the barycentric coordinates of a pixel's centre: the weight of each vertex of the triangle.
    /// </summary>
    public static Vector3 GetBarycentricWeights(Vector3 a, Vector3 b, Vector3 c, int x, int y)
    {
        var (px, py) = (x + 0.5f - a.X, y + 0.5f - a.Y);
        var area = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
        var (v, w) = ((px * (c.Y - a.Y) - py * (c.X - a.X)) / area, (py * (b.X - a.X) - px * (b.Y - a.Y)) / area);
        return new Vector3(1 - v - w, v, w);
    }

    public void Dispose() => s_depthPool.Return(Depths);

    private readonly struct Edge(Vector3 from, Vector3 to)
    {
        private readonly float _x = from.X, _y = from.Y, _depth = from.Z;
        private readonly float _deltaX = to.X - from.X, _deltaY = to.Y - from.Y, _deltaDepth = to.Z - from.Z;

        public (float X, float Depth) At(float y)
        {
            var fraction = (y - _y) / _deltaY;
            return (_x + _deltaX * fraction, _depth + _deltaDepth * fraction);
        }
    }
}
