using System.Numerics;

namespace Movra.Engine.Physics;

/// <summary>
/// Lets the flat colliders on its object and below fall and collide. Disabled, it and they take no part; without one
/// they stand still. All lengths are widget units.
/// </summary>
public sealed class Body2D : Component
{
    /// <summary>In units a second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>In degrees a second.</summary>
    public float Spin { get; set; }

    public bool UseGravity { get; set; } = true;

    /// <summary>Moved by its object's transform alone, and not pushed by others.</summary>
    public bool IsKinematic { get; set; }

    /// <summary>Set it before the first step.</summary>
    public bool FixedRotation { get; set; }

    /// <summary>Looks for hits between the steps too, so that fast things don't pass through thin ones.</summary>
    public bool IsContinuous { get; set; }

    internal Vector2 Force { get; set; }

    /// <summary>Pushes it during the next step.</summary>
    public void AddForce(Vector2 force) => Force += force;

    protected internal override void OnCreated() => PhysicsWorld2D.Current.Rebuild(Object);

    protected internal override void OnDestroyed() => PhysicsWorld2D.Current.Rebuild(Object);
}
