using System.Buffers;
using System.Numerics;

namespace Movra.Packer.Art;

/// <summary>A shadow map: the depths of a mesh as seen from a directional light.</summary>
internal sealed class BakedShadowMap : IDisposable
{
    private readonly DepthBuffer _depthBuffer;

    public BakedShadowMap(Vector3[] vertices, int[] triangles, Vector3 toLight, int size)
    {
        ToLight = Vector3.Normalize(toLight);
        var view = Matrix4x4.CreateLookToLeftHanded(Vector3.Zero, -ToLight, Vector3.UnitZ);
        var viewPositions = ArrayPool<Vector3>.Shared.Rent(vertices.Length);
        var (min, max) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        for (var i = 0; i < vertices.Length; i++)
        {
            viewPositions[i] = Vector3.Transform(vertices[i], view);
            (min, max) = (Vector3.Min(min, viewPositions[i]), Vector3.Max(max, viewPositions[i]));
        }
        PixelSize = Math.Max(max.X - min.X, max.Y - min.Y) / size;
        ToPixels = view * Matrix4x4.CreateTranslation(-min) * Matrix4x4.CreateScale(1 / PixelSize);
        for (var i = 0; i < vertices.Length; i++)
            viewPositions[i] = (viewPositions[i] - min) / PixelSize;
        (Width, Height) = (PixelCount(max.X - min.X), PixelCount(max.Y - min.Y));
        _depthBuffer = new DepthBuffer(viewPositions, triangles, Width, Height, depthsOnly: true);
        ArrayPool<Vector3>.Shared.Return(viewPositions);

        int PixelCount(float length) => Math.Min(size, (int)(length / PixelSize) + 1);
    }

    public Vector3 ToLight { get; }

    /// <summary>Transforms a point of the mesh into pixels (x, y) and a depth in the same unit (z).</summary>
    public Matrix4x4 ToPixels { get; }

    /// <summary>The side length of a pixel in the mesh's units.</summary>
    public float PixelSize { get; }

    public int Width { get; }

    public int Height { get; }

    public float[] Depths => _depthBuffer.Depths;

    public void Dispose() => _depthBuffer.Dispose();
}
