using System.Buffers;
using System.Numerics;

namespace Movra.Packer.Art;

/// <summary>A mesh as a light from one direction sees it.</summary>
internal sealed class BakedShadowMap : IDisposable
{
    private readonly DepthBuffer _picture;

    public BakedShadowMap(Vector3[] places, int[] triangles, Vector3 toLight, int side)
    {
        ToLight = Vector3.Normalize(toLight);
        var view = Matrix4x4.CreateLookToLeftHanded(Vector3.Zero, -ToLight, Vector3.UnitZ);
        var seen = ArrayPool<Vector3>.Shared.Rent(places.Length);
        var (low, high) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        for (var i = 0; i < places.Length; i++)
        {
            seen[i] = Vector3.Transform(places[i], view);
            (low, high) = (Vector3.Min(low, seen[i]), Vector3.Max(high, seen[i]));
        }
        Pixel = Math.Max(high.X - low.X, high.Y - low.Y) / side;
        ToPixels = view * Matrix4x4.CreateTranslation(-low) * Matrix4x4.CreateScale(1 / Pixel);
        for (var i = 0; i < places.Length; i++)
            seen[i] = (seen[i] - low) / Pixel;
        (Width, Height) = (Most(high.X - low.X), Most(high.Y - low.Y));
        _picture = new DepthBuffer(seen, triangles, Width, Height, depthsOnly: true);
        ArrayPool<Vector3>.Shared.Return(seen);

        int Most(float length) => Math.Min(side, (int)(length / Pixel) + 1);
    }

    public Vector3 ToLight { get; }

    /// <summary>From the mesh's space to pixels and the depth in pixels.</summary>
    public Matrix4x4 ToPixels { get; }

    /// <summary>The side of a pixel in the mesh's space.</summary>
    public float Pixel { get; }

    public int Width { get; }

    public int Height { get; }

    public float[] Depths => _picture.Depths;

    public void Dispose() => _picture.Dispose();
}
