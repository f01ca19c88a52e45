using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;

namespace Movra.Engine.Physics;

/// <summary>A shape that rays, spheres and other colliders meet. It follows its object, scale included.</summary>
public abstract class Collider : Component
{
    private Transform? _transform;
    private int _placedAt = -1;
    private RigidBodyShape? _shape;

    /// <summary>Lets things through and tells of them.</summary>
    public bool IsTrigger { get; set; }

    /// <summary>The middle, in the object's space.</summary>
    public Vector3 Center
    {
        get;
        set
        {
            field = value;
            Reshape();
        }
    }

    /// <summary>The middle in the world.</summary>
    internal Vector3 WorldCenter { get; private set; }

    /// <summary>The corners of the box around it in the world.</summary>
    internal Vector3 Min { get; private protected set; }

    internal Vector3 Max { get; private protected set; }

    internal int LayerBit { get; private set; }

    /// <summary>The colliders that this trigger touches, in the order in which they came.</summary>
    internal List<Collider> Touching { get; } = [];

    internal Body? Body { get; set; }

    /// <summary>Rises with each change to the size.</summary>
    internal int ShapeVersion { get; private set; }

    /// <summary>
    /// Whether it has moved since the triggers were last looked at: a bit for the fixed steps, one for the manual ones.
    /// </summary>
    internal int MovedFlags { get; set; }

    /// <summary>
    /// The triggers have been looked at since it was switched on: what moves it now is no setting up any more.
    /// </summary>
    internal bool IsSettled { get; set; }

    /// <summary>Brings the world shape up to date; true when it had changed.</summary>
    internal bool Refresh()
    {
        var transform = _transform ??= Transform;
        if (_placedAt == transform.Version)
            return false;
        var matrix = transform.LocalToWorld;
        WorldCenter = Vector3.Transform(Center, matrix);
        Follow(matrix);
        _placedAt = transform.Version;
        return true;
    }

    /// <summary>The way to where a ray enters, or infinity; a ray that starts inside doesn't enter.</summary>
    internal abstract float Raycast(Vector3 origin, Vector3 direction, float limit, out Vector3 normal);

    /// <summary>
    /// The nearest point that belongs to it, which is the given one inside. Those farther away than a limit may be
    /// missed.
    /// </summary>
    internal abstract Vector3 ClosestPoint(Vector3 point, float within);

    /// <summary>Whether a sphere touches it.</summary>
    internal virtual bool OverlapsSphere(Vector3 point, float radius) =>
        Vector3.DistanceSquared(ClosestPoint(point, radius), point) <= radius * radius;

    /// <summary>Fresh shapes for the solver, about <see cref="WorldCenter"/> and turned like its object.</summary>
    internal virtual IEnumerable<RigidBodyShape> CreateSolidShapes() => CreateShape() is { } shape ? [shape] : [];

    internal virtual bool Touches(Collider other)
    {
        if (other is SphereCollider or MeshCollider)
            return other.Touches(this);
        return Shape is { } mine && other.Shape is { } theirs
            && NarrowPhase.Overlap(mine, theirs, Transform.Rotation, other.Transform.Rotation, WorldCenter,
                other.WorldCenter);
    }

    /// <summary>The one convex shape that it is, if it is one, about <see cref="WorldCenter"/>.</summary>
    internal RigidBodyShape? Shape => _shape ??= CreateShape();

    protected virtual RigidBodyShape? CreateShape() => null;

    /// <summary>Takes over the object's placement and scale.</summary>
    protected abstract void Follow(in Matrix4x4 toWorld);

    /// <summary>Call after a change to the settings that make the size.</summary>
    protected void Reshape() => _placedAt = -1;

    /// <summary>Sets a size in the world; the convex shape is made anew only when there is a change.</summary>
    protected void Resize<T>(ref T size, T value) where T : IEquatable<T>
    {
        if (size.Equals(value))
            return;
        size = value;
        DropShape();
    }

    protected void DropShape()
    {
        _shape = null;
        ShapeVersion++;
    }

    protected internal override void OnEnabled()
    {
        LayerBit = 1 << Object.Layer;
        Reshape();
        PhysicsWorld.Current.Add(this);
    }

    protected internal override void OnDisabled() => PhysicsWorld.Current.Remove(this);

    protected internal override void OnLayerChanged() => LayerBit = 1 << Object.Layer;
}
