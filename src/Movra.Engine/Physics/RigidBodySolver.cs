using System.Numerics;
using Jitter2;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;

namespace Movra.Engine.Physics;

/// <summary>
/// Lets the bodies with gravity fall, bounce and tumble. The solver's world exists only while there is one, and copies
/// the colliders of everything else as obstacles.
/// </summary>
internal sealed class RigidBodySolver : IDisposable
{
    private readonly Dictionary<Body, (RigidBody Solid, int Placed)> _falling = new(ReferenceEqualityComparer.Instance);
    private readonly Dictionary<Collider, (RigidBody Solid, int Placed, int Shape)> _obstacles = new(
        ReferenceEqualityComparer.Instance);
    private readonly List<Body> _landed = [];
    private World? _world;

    public void Add(Collider collider)
    {
        // A body that gets another collider is built anew.
        if (collider.Body is { } body)
            Remove(body);
    }

    public void Remove(Collider collider)
    {
        if (_obstacles.Remove(collider, out var obstacle))
            _world!.Remove(obstacle.Solid);
        if (collider.Body is { } body)
            Remove(body);
    }

    public void Remove(Body body)
    {
        if (_falling.Remove(body, out var falling))
            _world!.Remove(falling.Solid);
        if (_falling.Count == 0)
            Dispose();
    }

    public void Step(float seconds, List<Body> bodies, List<Collider> colliders)
    {
        foreach (var body in bodies)
            if (Falls(body) != _falling.ContainsKey(body))
            {
                if (Falls(body))
                    Drop(body, colliders);
                else
                    _landed.Add(body);
            }
        foreach (var body in _landed)
            Remove(body);
        _landed.Clear();
        if (_world == null)
            return;
        foreach (var collider in colliders)
            if (!collider.IsTrigger && (collider.Body is not { } body || !Falls(body)))
                PlaceObstacle(collider);
        foreach (var body in bodies)
            if (_falling.TryGetValue(body, out var falling))
                Push(body, falling.Solid, falling.Placed);
        _world.Step(seconds, false);
        foreach (var body in bodies)
            if (_falling.TryGetValue(body, out var falling))
                Pull(body, falling.Solid);
    }

    public void Dispose()
    {
        _world?.Dispose();
        _world = null;
        _falling.Clear();
        _obstacles.Clear();
    }

    private static bool Falls(Body body) => body is { UseGravity: true, IsKinematic: false };

    private void Drop(Body body, List<Collider> colliders)
    {
        _world ??= new World { Gravity = new Vector3(0, -9.81f, 0) };
        var solid = _world.CreateRigidBody();
        solid.Position = body.Transform.Position;
        solid.Orientation = body.Transform.Rotation;
        foreach (var collider in colliders)
        {
            if (!ReferenceEquals(collider.Body, body) || collider.IsTrigger)
                continue;
            if (_obstacles.Remove(collider, out var obstacle))
                _world.Remove(obstacle.Solid);
            collider.Refresh();
            var offset = body.Transform.InverseTransformDirection(collider.WorldCenter - body.Transform.Position);
            foreach (var shape in collider.CreateSolidShapes())
                solid.AddShape(offset == Vector3.Zero ? shape : new TransformedShape(shape, offset));
        }
        _falling.Add(body, (solid, body.Transform.Version));
    }

    private void PlaceObstacle(Collider collider)
    {
        collider.Refresh();
        if (_obstacles.TryGetValue(collider, out var known)
            && (known.Placed, known.Shape) == (collider.Transform.Version, collider.ShapeVersion))
            return;
        var solid = known.Solid;
        if (solid == null || known.Shape != collider.ShapeVersion)
        {
            if (solid != null)
                _world!.Remove(solid);
            solid = _world!.CreateRigidBody();
            solid.MotionType = MotionType.Static;
            foreach (var shape in collider.CreateSolidShapes())
                solid.AddShape(shape);
        }
        solid.Position = collider.WorldCenter;
        solid.Orientation = collider.Transform.Rotation;
        _obstacles[collider] = (solid, collider.Transform.Version, collider.ShapeVersion);
    }

    /// <summary>Hands the solver what code has set since the last step.</summary>
    private static void Push(Body body, RigidBody solid, int placed)
    {
        if (body.Transform.Version != placed)
        {
            solid.Position = body.Transform.Position;
            solid.Orientation = body.Transform.Rotation;
            solid.SetActivationState(true);
        }
        // Setting a velocity wakes a body that rests.
        if ((Vector3)solid.Velocity != body.Velocity)
            solid.Velocity = body.Velocity;
        var spin = body.Spin * Rotations.ToRadians;
        if ((Vector3)solid.AngularVelocity != spin)
            solid.AngularVelocity = spin;
    }

    private void Pull(Body body, RigidBody solid)
    {
        if (solid.IsActive)
        {
            body.Transform.Position = solid.Position;
            body.Transform.Rotation = solid.Orientation;
        }
        body.Velocity = solid.Velocity;
        body.Spin = (Vector3)solid.AngularVelocity * Rotations.ToDegrees;
        _falling[body] = (solid, body.Transform.Version);
    }
}
