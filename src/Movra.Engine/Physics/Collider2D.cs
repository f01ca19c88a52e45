using System.Numerics;
using nkast.Aether.Physics2D.Dynamics;

namespace Movra.Engine.Physics;

/// <summary>A flat shape in widget units. It follows its object, scale included.</summary>
public abstract class Collider2D : Component
{
    /// <summary>Lets things through and tells of them.</summary>
    public bool IsTrigger { get; set; }

    /// <summary>The middle, in the object's space.</summary>
    public Vector2 Center { get; set; }

    public float Density { get; set; } = 1;

    public float Friction { get; set; } = 0.2f;

    /// <summary>How much of its speed it keeps when it hits something, from 0 to 1.</summary>
    public float Bounce { get; set; }

    /// <summary>Puts the shape on a body; the matrix leads from the object's space to the body's, in metres.</summary>
    internal abstract Fixture AddTo(nkast.Aether.Physics2D.Dynamics.Body body, in Matrix3x2 toBody);

    protected internal override void OnEnabled() => PhysicsWorld2D.Current.Add(this);

    protected internal override void OnDisabled() => PhysicsWorld2D.Current.Remove(this);
}
