/*
 * Treats a capsule as all points within a radius of a line segment through WorldCenter.
 * UpdateWorldShape derives the radius and the segment from the settings and the object's
 * transform, and the ray and nearest-point queries read these stored values, so a changed setting
 * only takes effect after the next Refresh.
 */
using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Movra.Engine.Physics;

/// <summary>An upright cylinder with round ends.</summary>
public sealed class CapsuleCollider : Collider
{
    private float _radius;
    private float _halfAxisLength;
    private Vector3 _halfAxisVector;

    public float Radius
    {
        get;
        set
        {
            field = value;
            InvalidateShape();
        }
    } = 0.5f;

    /// <summary>The total height, including the round ends.</summary>
    public float Height
    {
        get;
        set
        {
            field = value;
            InvalidateShape();
        }
    } = 2;

    internal override float Raycast(Vector3 origin, Vector3 direction, float maxDistance, out Vector3 normal)
    {
        normal = default;
        var from = origin - WorldCenter;
        // A ray that starts inside must not hit. Without this check, one from the middle of a long
        // capsule could hit an end sphere from within the capsule.
        if (Vector3.DistanceSquared(NearestOnAxis(from), from) <= _radius * _radius)
            return float.PositiveInfinity;
        var distance = Math.Min(RaycastSide(from, direction),
            Math.Min(SphereCollider.RaycastSphere(from - _halfAxisVector, direction, _radius),
                SphereCollider.RaycastSphere(from + _halfAxisVector, direction, _radius)));
        if (distance < float.PositiveInfinity)
        {
            var point = from + direction * distance;
            // The direction away from the nearest axis point is the normal on the side and on both
            // ends alike.
            normal = Vector3.Normalize(point - NearestOnAxis(point));
        }
        return distance;
    }

    internal override Vector3 ClosestPoint(Vector3 point, float maxDistance)
    {
        var axisPoint = WorldCenter + NearestOnAxis(point - WorldCenter);
        var offset = point - axisPoint;
        var distance = offset.Length();
        // Returning inner points unchanged also avoids dividing by zero on the axis.
        return distance <= _radius ? point : axisPoint + offset * (_radius / distance);
    }

    protected override RigidBodyShape CreateShape() => new CapsuleShape(Math.Max(0.001f, _radius), 2 * _halfAxisLength);

    protected override void UpdateWorldShape(in Matrix4x4 toWorld)
    {
        var scale = Vector3.Abs(Transform.WorldScale);
        Resize(ref _radius, Math.Abs(Radius) * Math.Max(scale.X, scale.Z));
        // Needs the new radius, because the height includes the ends. Radius 0.5 and height 2 give
        // 0.5 at scale 1. If the X scale is 2, the radius is 1 and the result 0, which is a
        // sphere.
        Resize(ref _halfAxisLength, Math.Max(0, Math.Abs(Height) * scale.Y / 2 - _radius));
        _halfAxisVector = Transform.Up * _halfAxisLength;
        var extents = Vector3.Abs(_halfAxisVector) + new Vector3(_radius);
        Min = WorldCenter - extents;
        Max = WorldCenter + extents;
    }

    private Vector3 NearestOnAxis(Vector3 point)
    {
        var lengthSquared = _halfAxisVector.LengthSquared();
        // The clamp keeps the point between the segment's ends. A segment of no length would cause
        // a division by zero.
        return lengthSquared == 0
            ? Vector3.Zero : _halfAxisVector * Math.Clamp(Vector3.Dot(point, _halfAxisVector) / lengthSquared, -1, 1);
    }

    /// <summary>Returns the distance at which a ray hits the curved side between the round ends, or infinity.</summary>
    private float RaycastSide(Vector3 from, Vector3 direction)
    {
        var lengthSquared = _halfAxisVector.LengthSquared();
        if (lengthSquared == 0)
            return float.PositiveInfinity;
        // Removing the part along the axis reduces the cylinder to a circle around the origin,
        // which a sphere test can handle.
        var flatDirection = direction - _halfAxisVector * (Vector3.Dot(direction, _halfAxisVector) / lengthSquared);
        var flatOrigin = from - _halfAxisVector * (Vector3.Dot(from, _halfAxisVector) / lengthSquared);
        var flatLength = flatDirection.Length();
        if (flatLength < 1e-6f)
            return float.PositiveInfinity;
        // Converts back to distance along the real ray: with a flat length of 0.5, a flat hit at 2
        // is 4 away.
        var distance = SphereCollider.RaycastSphere(flatOrigin, flatDirection / flatLength, _radius) / flatLength;
        var axisPosition = Vector3.Dot(from + direction * distance, _halfAxisVector) / lengthSquared;
        // Positions -1 and 1 are the segment's ends. A miss makes the position infinite or NaN,
        // which fails the comparison too.
        return Math.Abs(axisPosition) <= 1 ? distance : float.PositiveInfinity;
    }
}
