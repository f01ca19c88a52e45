/*
 * Adds a circle to a 2D body, which stays round even if the object's scale is uneven.
 */
using System.Numerics;
using nkast.Aether.Physics2D.Dynamics;

namespace Movra.Engine.Physics;

public sealed class CircleCollider2D : Collider2D
{
    public float Radius { get; set; } = 50;

    internal override Fixture AddTo(nkast.Aether.Physics2D.Dynamics.Body body, in Matrix3x2 toBody)
    {
        var center = Vector2.Transform(Center, toBody);
        // The longer matrix row sets the scale: lengths 2 and 3 turn 50 into 150.
        var radius = Radius
            * Math.Max(new Vector2(toBody.M11, toBody.M12).Length(), new Vector2(toBody.M21, toBody.M22).Length());
        return body.CreateCircle(Math.Max(0.001f, radius), Density, new(center.X, center.Y));
    }
}
