using System.Numerics;

namespace Movra.Engine.Drawing;

/// <summary>What a drawable has to know of the camera that draws it.</summary>
public readonly record struct DrawContext(Camera Camera, Matrix4x4 View, Matrix4x4 Projection, Vector3 Eye)
{
    private readonly Matrix4x4 _both = View * Projection;

    /// <summary>How many pixels high one unit of the world is drawn at a place.</summary>
    public float PixelsPerUnit(Vector3 place) =>
        Projection.M22 * Camera.PixelHeight / 2 / Vector4.Transform(place, _both).W;

    /// <summary>False when a box lies wholly beyond one side of the view.</summary>
    public bool Sees(in Bounds bounds)
    {
        if (bounds.IsEmpty)
            return false;
        var center = Vector4.Transform(bounds.Center, _both);
        var half = bounds.Size / 2;
        return Inside(center, half, new(_both.M14 + _both.M11, _both.M24 + _both.M21, _both.M34 + _both.M31),
            center.W + center.X)
            && Inside(center, half, new(_both.M14 - _both.M11, _both.M24 - _both.M21, _both.M34 - _both.M31),
                center.W - center.X)
            && Inside(center, half, new(_both.M14 + _both.M12, _both.M24 + _both.M22, _both.M34 + _both.M32),
                center.W + center.Y)
            && Inside(center, half, new(_both.M14 - _both.M12, _both.M24 - _both.M22, _both.M34 - _both.M32),
                center.W - center.Y)
            && Inside(center, half, new(_both.M13, _both.M23, _both.M33), center.Z);

        // The farthest corner towards the plane reaches past it.
        static bool Inside(Vector4 center, Vector3 half, Vector3 plane, float distance) =>
            distance + Vector3.Dot(Vector3.Abs(plane), half) >= 0;
    }
}
