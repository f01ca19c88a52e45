using System.Numerics;

namespace Movra.Engine.Physics;

/// <summary>
/// Moves its object. Without gravity, the object keeps its velocity and passes through everything. With gravity, it is
/// a rigid body that falls and collides, in the shape of the colliders on the object and its descendants.
/// </summary>
public sealed class Body : Component
{
    /// <summary>In units per second.</summary>
    public Vector3 Velocity { get; set; }

    /// <summary>The angular velocity in degrees per second about each axis. Only used with gravity.</summary>
    public Vector3 AngularVelocity { get; set; }

    public bool UseGravity { get; set; }

    /// <summary>Whether the body is only moved by code that sets the object's transform.</summary>
    public bool IsKinematic { get; set; }

    /// <summary>
    /// Whether <see cref="PhysicsWorld.StepManual"/> moves the body and checks its triggers, instead of the fixed
    /// steps. A body with gravity always moves in the fixed steps.
    /// </summary>
    public bool IsManual { get; set; }

    protected internal override void OnEnabled() => PhysicsWorld.Current.Add(this);

    protected internal override void OnDisabled() => PhysicsWorld.Current.Remove(this);
}
