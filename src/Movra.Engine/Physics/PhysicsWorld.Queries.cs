using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Jitter2.Collision;

namespace Movra.Engine.Physics;

public sealed partial class PhysicsWorld
{
    private const int MaxSweepSteps = 64;
    private const float SweepAccuracy = 0.0005f;

    /// <summary>Finds the first collider that a ray enters.</summary>
    public bool Raycast(Ray ray, out RayHit hit, float distance = float.PositiveInfinity, int layers = Layers.AllMask,
        bool triggers = true)
    {
        hit = default;
        var direction = Vector3.Normalize(ray.Direction);
        foreach (var collider in CollectionsMarshal.AsSpan(_colliders))
        {
            if (!RefreshIfMatching(collider, layers, triggers)
                || !HitsBox(ray.Origin, direction, distance, collider, 0))
                continue;
            var hitDistance = collider.Raycast(ray.Origin, direction, distance, out var normal);
            // Keeps the older of two colliders at the same distance, which comes first in the list.
            if (hitDistance > distance || (hitDistance == distance && hit.Collider is not null)
                || hitDistance == float.PositiveInfinity)
                continue;
            distance = hitDistance;
            hit = new RayHit(collider, ray.Origin + direction * hitDistance, normal, hitDistance);
        }
        return hit.Collider is not null;
    }

    /// <summary>Finds all colliders that a ray enters, nearest first.</summary>
    public void RaycastAll(
        Ray ray, List<RayHit> into, float distance = float.PositiveInfinity, int layers = Layers.AllMask,
        bool triggers = true)
    {
        into.Clear();
        var direction = Vector3.Normalize(ray.Direction);
        foreach (var collider in CollectionsMarshal.AsSpan(_colliders))
        {
            if (!RefreshIfMatching(collider, layers, triggers)
                || !HitsBox(ray.Origin, direction, distance, collider, 0))
                continue;
            var hitDistance = collider.Raycast(ray.Origin, direction, distance, out var normal);
            if (hitDistance > distance || hitDistance == float.PositiveInfinity)
                continue;
            var index = into.Count;
            while (index > 0 && into[index - 1].Distance > hitDistance)
                index--;
            into.Insert(index, new RayHit(collider, ray.Origin + direction * hitDistance, normal, hitDistance));
        }
    }

    /// <summary>
    /// Finds the first collider that a sphere touches on its way along a ray. Ignores colliders that the sphere touches
    /// at the start.
    /// </summary>
    public bool SphereCast(
        Ray ray, float radius, out RayHit hit, float distance = float.PositiveInfinity, int layers = Layers.AllMask,
        bool triggers = true)
    {
        hit = default;
        var direction = Vector3.Normalize(ray.Direction);
        foreach (var collider in CollectionsMarshal.AsSpan(_colliders))
        {
            if (!RefreshIfMatching(collider, layers, triggers)
                || !HitsBox(ray.Origin, direction, distance, collider, radius))
                continue;
            // Repeatedly moves the sphere on by its distance from the collider, until it touches the collider.
            var traveled = 0f;
            for (var step = 0; step < MaxSweepSteps; step++)
            {
                var center = ray.Origin + direction * traveled;
                var nearest = collider.ClosestPoint(center, distance - traveled + radius);
                var gap = Vector3.Distance(nearest, center) - radius;
                if (gap > SweepAccuracy)
                {
                    traveled += gap;
                    if (traveled > distance || traveled == float.PositiveInfinity)
                        break;
                    continue;
                }
                if (step > 0 && (traveled < distance || hit.Collider is null))
                {
                    distance = traveled;
                    hit = new RayHit(collider, nearest, Vector3.Normalize(center - nearest), traveled);
                }
                break;
            }
        }
        return hit.Collider is not null;
    }

    /// <summary>Finds the colliders that a sphere touches, oldest first.</summary>
    public void OverlapSphere(Vector3 center, float radius, List<Collider> into, int layers = Layers.AllMask,
        bool triggers = true)
    {
        into.Clear();
        foreach (var collider in OverlapSphere(center, radius, layers, triggers))
            into.Add(collider);
    }

    /// <summary>
    /// Enumerates the colliders that a sphere touches, oldest first. Don't add or remove colliders during the loop.
    /// </summary>
    public SphereOverlap OverlapSphere(Vector3 center, float radius, int layers = Layers.AllMask,
        bool triggers = true) =>
            new(CollectionsMarshal.AsSpan(_colliders), center, radius, layers, triggers);

    /// <summary>
    /// Calculates how deep two colliders overlap, and the direction in which the first has to move to separate them.
    /// Returns false if they don't overlap, and always for mesh colliders.
    /// </summary>
    public static bool TryGetPenetration(Collider collider, Collider other, out Vector3 direction, out float depth)
    {
        (direction, depth) = (default, 0);
        collider.Refresh();
        other.Refresh();
        if (collider.Shape is not { } mine || other.Shape is not { } theirs
            || !NarrowPhase.Collision(mine, theirs, collider.Transform.Rotation, other.Transform.Rotation,
                collider.WorldCenter, other.WorldCenter,
                out _, out _, out var toOther, out depth) || depth <= 0)
            return false;
        direction = -(Vector3)toOther;
        return true;
    }

    private static bool RefreshIfMatching(Collider collider, int layers, bool triggers)
    {
        if ((collider.LayerBit & layers) == 0 || (collider.IsTrigger && !triggers))
            return false;
        if (collider.Refresh())
            collider.MovedFlags = AllMovedFlags;
        return true;
    }

    private static bool HitsBox(Vector3 origin, Vector3 direction, float distance, Collider collider, float margin)
    {
        float enter = 0, leave = distance;
        var (low, high) = (collider.Min, collider.Max);
        // Allows a small tolerance, because the bounding box of a flat collider has no thickness.
        return Clip(low.X - margin - origin.X, high.X + margin - origin.X, direction.X, ref enter, ref leave)
            && Clip(low.Z - margin - origin.Z, high.Z + margin - origin.Z, direction.Z, ref enter, ref leave)
            && Clip(low.Y - margin - origin.Y, high.Y + margin - origin.Y, direction.Y, ref enter, ref leave)
            && enter <= leave + 1e-4f * (1 + Math.Abs(leave));
    }

    /// <summary>
    /// Limits the section of a ray between <paramref name="enter"/> and <paramref name="leave"/> to the part that lies
    /// between two opposite sides of a box. Returns false if the ray runs parallel to these sides and outside them.
    /// </summary>
    private static bool Clip(float low, float high, float direction, ref float enter, ref float leave)
    {
        if (direction == 0)
            return !(low > 0 || high < 0);
        var (a, b) = direction > 0 ? (low / direction, high / direction) : (high / direction, low / direction);
        enter = Math.Max(enter, a);
        leave = Math.Min(leave, b);
        return true;
    }

    public ref struct SphereOverlap(ReadOnlySpan<Collider> colliders, Vector3 center, float radius, int layers,
        bool triggers)
    {
        private readonly ReadOnlySpan<Collider> _colliders = colliders;
        private readonly Vector3 _low = center - new Vector3(radius);
        private readonly Vector3 _high = center + new Vector3(radius);
        private int _index = -1;

        public readonly Collider Current => _colliders[_index];

        public readonly SphereOverlap GetEnumerator() => this;

        // The attribute prevents ahead-of-time compilation, which would make this method half as fast. Battles call it
        // hundreds of times per step.
        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        public bool MoveNext()
        {
            while (++_index < _colliders.Length)
                if (RefreshIfMatching(Current, layers, triggers)
                    && TriangleBvh.BoxesOverlap(Current.Min, Current.Max, _low, _high)
                    && Current.OverlapsSphere(center, radius))
                    return true;
            return false;
        }
    }
}
