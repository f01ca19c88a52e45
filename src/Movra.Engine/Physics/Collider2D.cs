using System.Numerics;
using nkast.Aether.Physics2D.Dynamics;

namespace Movra.Engine.Physics;

/// <summary>A 2D shape in widget units. It follows the position, rotation and scale of its object.</summary>
public abstract class Collider2D : Component
{
    /// <summary>Whether objects pass through the collider, which then only reports contacts.</summary>
    public bool IsTrigger { get; set; }

    /// <summary>The centre, in the object's space.</summary>
    public Vector2 Center { get; set; }

    public float Density { get; set; } = 1;

    public float Friction { get; set; } = 0.2f;

    /// <summary>The fraction of its speed that the collider keeps in a collision, from 0 to 1.</summary>
    public float Bounce { get; set; }

    /// <summary>
    /// Adds the shape to a body. The matrix converts from the object's space to the body's space, in metres.
    /// </summary>
    internal abstract Fixture AddTo(nkast.Aether.Physics2D.Dynamics.Body body, in Matrix3x2 toBody);

    protected internal override void OnEnabled() => PhysicsWorld2D.Current.Add(this);

    protected internal override void OnDisabled() => PhysicsWorld2D.Current.Remove(this);
}
