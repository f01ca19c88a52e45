/*
 * Runs the bodies that have gravity and aren't kinematic through the physics library, with the
 * other solid colliders as static obstacles. Step first creates and removes rigid bodies, then
 * updates the obstacles, writes changes by other code to the solver, advances it and reads the
 * results back. Version numbers stored beside the rigid bodies show what has changed in between.
 * Remove calls Dispose when no rigid body is left, which drops the obstacles too, and
 * CreateRigidBody starts a new world when one is needed again.
 */
using System.Numerics;
using Jitter2;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;

namespace Movra.Engine.Physics;

/// <summary>
/// Simulates the bodies that have gravity. All other solid colliders are obstacles for them. The world of the physics
/// library exists only while there are bodies with gravity.
/// </summary>
internal sealed class RigidBodySolver : IDisposable
{
    private readonly Dictionary<Body, (RigidBody RigidBody, int TransformVersion)> _rigidBodies =
        new(ReferenceEqualityComparer.Instance);
    private readonly Dictionary<Collider, (RigidBody RigidBody, int TransformVersion, int ShapeVersion)> _obstacles =
        new(ReferenceEqualityComparer.Instance);
    /// <summary>
    /// Bodies to drop, collected first and removed after the loop over the bodies. If one body
    /// loses gravity while another gains it, the new one is created first, so the world and its
    /// obstacles survive the step.
    /// </summary>
    private readonly List<Body> _removed = [];
    private World? _world;

    public void Add(Collider collider)
    {
        // Removes the body, so that the next step creates it again with the new collider.
        if (collider.Body is { } body)
            Remove(body);
    }

    public void Remove(Collider collider)
    {
        // An entry here means that there is a world, because Dispose clears the dictionaries along
        // with it.
        if (_obstacles.Remove(collider, out var obstacle))
            _world!.Remove(obstacle.RigidBody);
        // The next step builds the body again without this collider, provided that it has left the
        // list passed to Step.
        if (collider.Body is { } body)
            Remove(body);
    }

    public void Remove(Body body)
    {
        if (_rigidBodies.Remove(body, out var entry))
            _world!.Remove(entry.RigidBody);
        if (_rigidBodies.Count == 0)
            Dispose();
    }

    public void Step(float seconds, List<Body> bodies, List<Collider> colliders)
    {
        foreach (var body in bodies)
            if (IsRigid(body) != _rigidBodies.ContainsKey(body))
            {
                if (IsRigid(body))
                    CreateRigidBody(body, colliders);
                else
                    _removed.Add(body);
            }
        foreach (var body in _removed)
            Remove(body);
        _removed.Clear();
        if (_world == null)
            return;
        // Colliders of kinematic bodies and of bodies without gravity count as obstacles too, as
        // do those with no body.
        foreach (var collider in colliders)
            if (!collider.IsTrigger && (collider.Body is not { } body || !IsRigid(body)))
                UpdateObstacle(collider);
        foreach (var body in bodies)
            if (_rigidBodies.TryGetValue(body, out var entry))
                WriteToSolver(body, entry.RigidBody, entry.TransformVersion);
        _world.Step(seconds, false);
        foreach (var body in bodies)
            if (_rigidBodies.TryGetValue(body, out var entry))
                ReadFromSolver(body, entry.RigidBody);
    }

    public void Dispose()
    {
        _world?.Dispose();
        _world = null;
        _rigidBodies.Clear();
        _obstacles.Clear();
    }

    private static bool IsRigid(Body body) => body is { UseGravity: true, IsKinematic: false };

    private void CreateRigidBody(Body body, List<Collider> colliders)
    {
        _world ??= new World { Gravity = new Vector3(0, -9.81f, 0) };
        var rigidBody = _world.CreateRigidBody();
        rigidBody.Position = body.Transform.Position;
        rigidBody.Orientation = body.Transform.Rotation;
        foreach (var collider in colliders)
        {
            if (!ReferenceEquals(collider.Body, body) || collider.IsTrigger)
                continue;
            // Until now the collider may have been an obstacle. If that stayed, the body would
            // collide with its own static copy.
            if (_obstacles.Remove(collider, out var obstacle))
                _world.Remove(obstacle.RigidBody);
            collider.Refresh();
            // The offset is in the body's own directions, because the shape turns with the body.
            var offset = body.Transform.InverseTransformDirection(collider.WorldCenter - body.Transform.Position);
            foreach (var shape in collider.CreateSolidShapes())
                rigidBody.AddShape(offset == Vector3.Zero ? shape : new TransformedShape(shape, offset));
        }
        _rigidBodies.Add(body, (rigidBody, body.Transform.Version));
    }

    private void UpdateObstacle(Collider collider)
    {
        collider.Refresh();
        if (_obstacles.TryGetValue(collider, out var known)
            && (known.TransformVersion, known.ShapeVersion) == (collider.Transform.Version, collider.ShapeVersion))
            return;
        // For an unknown collider, known is the default tuple, so RigidBody is null here.
        var rigidBody = known.RigidBody;
        // A collider that has only moved keeps its rigid body and gets a new position below. A
        // change of shape needs a new one.
        if (rigidBody == null || known.ShapeVersion != collider.ShapeVersion)
        {
            if (rigidBody != null)
                _world!.Remove(rigidBody);
            rigidBody = _world!.CreateRigidBody();
            rigidBody.MotionType = MotionType.Static;
            foreach (var shape in collider.CreateSolidShapes())
                rigidBody.AddShape(shape);
        }
        rigidBody.Position = collider.WorldCenter;
        rigidBody.Orientation = collider.Transform.Rotation;
        _obstacles[collider] = (rigidBody, collider.Transform.Version, collider.ShapeVersion);
    }

    /// <summary>
    /// Passes the position and velocity on to the solver if other code has changed them since the last step.
    /// </summary>
    private static void WriteToSolver(Body body, RigidBody rigidBody, int transformVersion)
    {
        if (body.Transform.Version != transformVersion)
        {
            rigidBody.Position = body.Transform.Position;
            rigidBody.Orientation = body.Transform.Rotation;
            // A resting body would otherwise stay asleep at its new place, even in mid-air.
            rigidBody.SetActivationState(true);
        }
        // Sets the velocity only if it has changed, because setting it wakes a resting body.
        if ((Vector3)rigidBody.Velocity != body.Velocity)
            rigidBody.Velocity = body.Velocity;
        var spin = body.AngularVelocity * Rotations.RadiansPerDegree;
        if ((Vector3)rigidBody.AngularVelocity != spin)
            rigidBody.AngularVelocity = spin;
    }

    private void ReadFromSolver(Body body, RigidBody rigidBody)
    {
        if (rigidBody.IsActive)
        {
            body.Transform.Position = rigidBody.Position;
            body.Transform.Rotation = rigidBody.Orientation;
        }
        body.Velocity = rigidBody.Velocity;
        body.AngularVelocity = (Vector3)rigidBody.AngularVelocity * Rotations.DegreesPerRadian;
        // Stores the version after the writes above, so that the next WriteToSolver doesn't
        // mistake them for a move by other code.
        _rigidBodies[body] = (rigidBody, body.Transform.Version);
    }
}
