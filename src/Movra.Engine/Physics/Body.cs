using System.Numerics;

namespace Movra.Engine.Physics;

/// <summary>
/// Moves its object. Without gravity it goes its way by its velocity and through everything; with gravity it falls,
/// bounces and tumbles with the shape of the colliders on its object and below.
/// </summary>
public sealed class Body : Component
{
    /// <summary>In units a second.</summary>
    public Vector3 Velocity { get; set; }

    /// <summary>In degrees a second about each axis; only with gravity.</summary>
    public Vector3 Spin { get; set; }

    public bool UseGravity { get; set; }

    /// <summary>Moved by its object's transform alone.</summary>
    public bool IsKinematic { get; set; }

    /// <summary>
    /// Moved by <see cref="PhysicsWorld.StepManual"/> instead of the fixed steps; only without gravity.
    /// </summary>
    public bool IsManual { get; set; }

    protected internal override void OnEnabled() => PhysicsWorld.Current.Add(this);

    protected internal override void OnDisabled() => PhysicsWorld.Current.Remove(this);
}
