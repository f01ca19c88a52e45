/*
 * Answers ray, nearest point and overlap queries for a sphere and gives the solver its shape. The
 * queries work with _radius, the radius in world space, which UpdateWorldShape derives from Radius
 * and the transform's scale. Setting Radius calls InvalidateShape and leaves _radius as it is
 * until the next UpdateWorldShape.
 */
using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Movra.Engine.Physics;

public sealed class SphereCollider : Collider
{
    private float _radius;

    public float Radius
    {
        get;
        set
        {
            field = value;
            InvalidateShape();
        }
    } = 0.5f;

    internal override float Raycast(Vector3 origin, Vector3 direction, float maxDistance, out Vector3 normal)
    {
        var distance = RaycastSphere(origin - WorldCenter, direction, _radius);
        normal = distance < float.PositiveInfinity
            ? Vector3.Normalize(origin + direction * distance - WorldCenter) : default;
        return distance;
    }

    internal override Vector3 ClosestPoint(Vector3 point, float maxDistance)
    {
        var offset = point - WorldCenter;
        var distance = offset.Length();
        return distance <= _radius ? point : WorldCenter + offset * (_radius / distance);
    }

    internal override bool OverlapsSphere(Vector3 point, float radius) =>
        Vector3.DistanceSquared(WorldCenter, point) <= (radius + _radius) * (radius + _radius);

    internal override bool Touches(Collider other) => other.OverlapsSphere(WorldCenter, _radius);

    protected override RigidBodyShape CreateShape() => new SphereShape(Math.Max(0.001f, _radius));

    /// <summary>Returns the distance at which a ray enters a sphere around the point (0, 0, 0), or infinity.</summary>
    internal static float RaycastSphere(Vector3 origin, Vector3 direction, float radius)
    {
        // Expects a direction of length 1. From (0, 0, -5) along +Z with radius 2, the nearest
        // point is at 5, half the chord is 2, and the result is 3.
        var nearestDistance = -Vector3.Dot(origin, direction);
        var outside = origin.LengthSquared() - radius * radius;
        // A ray that starts inside the sphere or leads away from it counts as a miss.
        if (nearestDistance <= 0 || outside <= 0)
            return float.PositiveInfinity;
        // Calculates with the ray's distance from the centre, which stays accurate when the ray starts far away.
        var halfChordSquared = radius * radius - (origin + direction * nearestDistance).LengthSquared();
        return halfChordSquared < 0 ? float.PositiveInfinity : nearestDistance - MathF.Sqrt(halfChordSquared);
    }

    protected override void UpdateWorldShape(in Matrix4x4 toWorld)
    {
        var scale = Vector3.Abs(Transform.WorldScale);
        // The largest axis decides, because the shape stays a sphere: Radius 0.5 with a scale of
        // (1, 3, 2) gives 1.5.
        Resize(ref _radius, Math.Abs(Radius) * Math.Max(scale.X, Math.Max(scale.Y, scale.Z)));
        Min = WorldCenter - new Vector3(_radius);
        Max = WorldCenter + new Vector3(_radius);
    }
}
