using System.Numerics;

namespace Movra.Engine.Drawing;

/// <summary>Describes a camera to the objects that it draws.</summary>
public readonly record struct DrawContext(Camera Camera, Matrix4x4 View, Matrix4x4 Projection, Vector3 Eye)
{
    private readonly Matrix4x4 _viewProjection = View * Projection;

    /// <summary>Returns how many pixels high one world unit appears at a position.</summary>
    public float GetPixelsPerUnit(Vector3 position) =>
        Projection.M22 * Camera.PixelHeight / 2 / Vector4.Transform(position, _viewProjection).W;

    /// <summary>Returns false if a box is certainly outside the view.</summary>
    public bool CanSee(in Bounds bounds)
    {
        if (bounds.IsEmpty)
            return false;
        var center = Vector4.Transform(bounds.Center, _viewProjection);
        var halfSize = bounds.Size / 2;
        return IsInside(center, halfSize, new(_viewProjection.M14 + _viewProjection.M11,
            _viewProjection.M24 + _viewProjection.M21, _viewProjection.M34 + _viewProjection.M31),
            center.W + center.X)
            && IsInside(center, halfSize, new(_viewProjection.M14 - _viewProjection.M11,
                _viewProjection.M24 - _viewProjection.M21, _viewProjection.M34 - _viewProjection.M31),
                center.W - center.X)
            && IsInside(center, halfSize, new(_viewProjection.M14 + _viewProjection.M12,
                _viewProjection.M24 + _viewProjection.M22, _viewProjection.M34 + _viewProjection.M32),
                center.W + center.Y)
            && IsInside(center, halfSize, new(_viewProjection.M14 - _viewProjection.M12,
                _viewProjection.M24 - _viewProjection.M22, _viewProjection.M34 - _viewProjection.M32),
                center.W - center.Y)
            && IsInside(center, halfSize, new(_viewProjection.M13, _viewProjection.M23, _viewProjection.M33), center.Z);

        // Tests the corner that lies farthest inside the plane. If this corner is outside, so is the whole box.
        static bool IsInside(Vector4 center, Vector3 halfSize, Vector3 plane, float distance) =>
            distance + Vector3.Dot(Vector3.Abs(plane), halfSize) >= 0;
    }
}
