using System.Numerics;

namespace Movra.Engine.Physics;

/// <summary>
/// Lets the 2D colliders on its object and its descendants fall and collide. While the body is disabled, these
/// colliders are ignored. Colliders without a body are immovable. All lengths are in widget units.
/// </summary>
public sealed class Body2D : Component
{
    /// <summary>In units per second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>The angular velocity in degrees per second.</summary>
    public float AngularVelocity { get; set; }

    public bool UseGravity { get; set; } = true;

    /// <summary>
    /// Whether the body is only moved by code that sets the object's transform. Collisions don't push it.
    /// </summary>
    public bool IsKinematic { get; set; }

    /// <summary>Whether the body can't rotate. Set this before the first step.</summary>
    public bool FixedRotation { get; set; }

    /// <summary>
    /// Whether collisions between two steps are detected too, so that fast objects don't pass through thin ones.
    /// </summary>
    public bool IsContinuous { get; set; }

    internal Vector2 Force { get; set; }

    /// <summary>Applies a force to the body during the next step.</summary>
    public void AddForce(Vector2 force) => Force += force;

    protected internal override void OnCreated() => PhysicsWorld2D.Current.ReassignColliders(Object);

    protected internal override void OnDestroyed() => PhysicsWorld2D.Current.ReassignColliders(Object);
}
