/*
 * Answers ray and closest-point queries against a rotated box, and supplies its physics shape and
 * axis-aligned bounds. UpdateWorldShape caches the scaled half size and the inverse rotation; the
 * queries rely on both to work in the box's own axes, and then rotate their result back.
 */
using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Movra.Engine.Physics;

public sealed class BoxCollider : Collider
{
    private Vector3 _halfSize;
    private Quaternion _inverseRotation = Quaternion.Identity;

    public Vector3 Size
    {
        get;
        set
        {
            field = value;
            InvalidateShape();
        }
    } = Vector3.One;

    internal override float Raycast(Vector3 origin, Vector3 direction, float maxDistance, out Vector3 normal)
    {
        normal = default;
        var localOrigin = Vector3.Transform(origin - WorldCenter, _inverseRotation);
        var localDirection = Vector3.Transform(direction, _inverseRotation);
        var enter = float.NegativeInfinity;
        var leave = float.PositiveInfinity;
        var axis = 0;
        for (var i = 0; i < 3; i++)
        {
            // A ray parallel to these two faces never crosses them, so it misses if it starts
            // outside them. Otherwise this axis sets no limit.
            if (localDirection[i] == 0)
            {
                if (Math.Abs(localOrigin[i]) > _halfSize[i])
                    return float.PositiveInfinity;
                continue;
            }
            // The ray is inside the box from the last entry to the first exit over the axes. With
            // half size 1, origin -3 and direction 1, it enters at 2 and leaves at 4.
            var near = (-MathF.CopySign(_halfSize[i], localDirection[i]) - localOrigin[i]) / localDirection[i];
            if (near > enter)
                (enter, axis) = (near, i);
            leave = Math.Min(leave,
                (MathF.CopySign(_halfSize[i], localDirection[i]) - localOrigin[i]) / localDirection[i]);
        }
        // A negative entry means that the ray starts inside the box or beyond it, which counts as
        // a miss.
        if (enter > leave || enter < 0)
            return float.PositiveInfinity;
        var outward = Vector3.Zero;
        outward[axis] = -MathF.Sign(localDirection[axis]);
        normal = Vector3.Transform(outward, Quaternion.Conjugate(_inverseRotation));
        return enter;
    }

    internal override Vector3 ClosestPoint(Vector3 point, float maxDistance)
    {
        var local = Vector3.Transform(point - WorldCenter, _inverseRotation);
        var clamped = Vector3.Clamp(local, -_halfSize, _halfSize);
        return local == clamped
            ? point : WorldCenter + Vector3.Transform(clamped, Quaternion.Conjugate(_inverseRotation));
    }

    /// <summary>
    /// The minimum edge keeps a flat box from having no volume.
    /// </summary>
    protected override RigidBodyShape CreateShape() => new BoxShape(Vector3.Max(_halfSize * 2, new Vector3(0.001f)));

    protected override void UpdateWorldShape(in Matrix4x4 toWorld)
    {
        Resize(ref _halfSize, Vector3.Abs(Size * Transform.WorldScale) / 2);
        _inverseRotation = Quaternion.Conjugate(Transform.Rotation);
        var extents = Vector3.Abs(Transform.Right) * _halfSize.X + Vector3.Abs(Transform.Up) * _halfSize.Y
            + Vector3.Abs(Transform.Forward) * _halfSize.Z;
        Min = WorldCenter - extents;
        Max = WorldCenter + extents;
    }
}
