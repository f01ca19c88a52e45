using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;

namespace Movra.Engine.Physics;

/// <summary>
/// A shape that rays, spheres and other colliders can hit. It follows the position, rotation and scale of its object.
/// </summary>
public abstract class Collider : Component
{
    private Transform? _transform;
    private int _transformVersion = -1;
    private RigidBodyShape? _shape;

    /// <summary>Whether objects pass through the collider, which then only reports contacts.</summary>
    public bool IsTrigger { get; set; }

    /// <summary>The centre, in the object's space.</summary>
    public Vector3 Center
    {
        get;
        set
        {
            field = value;
            InvalidateShape();
        }
    }

    /// <summary>The centre, in world space.</summary>
    internal Vector3 WorldCenter { get; private set; }

    /// <summary>The corner of the bounding box with the smallest coordinates, in world space.</summary>
    internal Vector3 Min { get; private protected set; }

    internal Vector3 Max { get; private protected set; }

    internal int LayerBit { get; private set; }

    /// <summary>The colliders that this trigger touches, in the order in which the contacts began.</summary>
    internal List<Collider> TouchedColliders { get; } = [];

    internal Body? Body { get; set; }

    /// <summary>Increases whenever the collider's size in the world or its mesh changes.</summary>
    internal int ShapeVersion { get; private set; }

    /// <summary>
    /// Set when the collider has moved, and cleared when the triggers have been updated. One bit is for the fixed
    /// steps, the other for the manual steps.
    /// </summary>
    internal int MovedFlags { get; set; }

    /// <summary>
    /// Whether the triggers have been updated since the collider was enabled or got a body. Setting its initial
    /// position before that doesn't count as movement.
    /// </summary>
    internal bool HasBeenChecked { get; set; }

    /// <summary>
    /// Updates the collider's shape in the world. Returns true if the object had moved or the shape had changed.
    /// </summary>
    internal bool Refresh()
    {
        var transform = _transform ??= Transform;
        if (_transformVersion == transform.Version)
            return false;
        var matrix = transform.LocalToWorld;
        WorldCenter = Vector3.Transform(Center, matrix);
        UpdateWorldShape(matrix);
        _transformVersion = transform.Version;
        return true;
    }

    /// <summary>
    /// Returns the distance at which a ray enters the collider, or infinity. A ray that starts inside doesn't enter it.
    /// </summary>
    internal abstract float Raycast(Vector3 origin, Vector3 direction, float maxDistance, out Vector3 normal);

    /// <summary>
    /// Returns the point of the collider that is nearest to the given point. Points farther away than <paramref
    /// name="maxDistance"/> may be missed.
    /// </summary>
    internal abstract Vector3 ClosestPoint(Vector3 point, float maxDistance);

    /// <summary>Whether a sphere touches the collider.</summary>
    internal virtual bool OverlapsSphere(Vector3 point, float radius) =>
        Vector3.DistanceSquared(ClosestPoint(point, radius), point) <= radius * radius;

    /// <summary>
    /// Creates new shapes for the physics solver. Their origin is <see cref="WorldCenter"/>, and their axes are the
    /// object's.
    /// </summary>
    internal virtual IEnumerable<RigidBodyShape> CreateSolidShapes() => CreateShape() is { } shape ? [shape] : [];

    internal virtual bool Touches(Collider other)
    {
        if (other is SphereCollider or MeshCollider)
            return other.Touches(this);
        return Shape is { } mine && other.Shape is { } theirs
            && NarrowPhase.Overlap(mine, theirs, Transform.Rotation, other.Transform.Rotation, WorldCenter,
                other.WorldCenter);
    }

    /// <summary>
    /// The collider as one convex shape around <see cref="WorldCenter"/>, or null if it has no such shape.
    /// </summary>
    internal RigidBodyShape? Shape => _shape ??= CreateShape();

    protected virtual RigidBodyShape? CreateShape() => null;

    /// <summary>Updates the sizes and the bounding box in world space from the object's transform.</summary>
    protected abstract void UpdateWorldShape(in Matrix4x4 toWorld);

    /// <summary>
    /// Makes the next <see cref="Refresh"/> update the shape. Call this after changing a setting that affects it.
    /// </summary>
    protected void InvalidateShape() => _transformVersion = -1;

    /// <summary>Sets a size in world space. The convex shape is only recreated if the size has changed.</summary>
    protected void Resize<T>(ref T size, T value) where T : IEquatable<T>
    {
        if (size.Equals(value))
            return;
        size = value;
        DiscardShape();
    }

    protected void DiscardShape()
    {
        _shape = null;
        ShapeVersion++;
    }

    protected internal override void OnEnabled()
    {
        LayerBit = 1 << Object.Layer;
        InvalidateShape();
        PhysicsWorld.Current.Add(this);
    }

    protected internal override void OnDisabled() => PhysicsWorld.Current.Remove(this);

    protected internal override void OnLayerChanged() => LayerBit = 1 << Object.Layer;
}
