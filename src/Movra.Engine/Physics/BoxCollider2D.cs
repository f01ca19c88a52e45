using System.Numerics;
using nkast.Aether.Physics2D.Common;
using nkast.Aether.Physics2D.Dynamics;
using Vector2 = System.Numerics.Vector2;

namespace Movra.Engine.Physics;

public sealed class BoxCollider2D : Collider2D
{
    public Vector2 Size { get; set; } = new(100, 100);

    internal override Fixture AddTo(nkast.Aether.Physics2D.Dynamics.Body body, in Matrix3x2 toBody)
    {
        var half = Size / 2;
        var corners = new Vertices(4);
        foreach (var corner in (ReadOnlySpan<Vector2>)[-half, new(half.X, -half.Y), half, new(-half.X, half.Y)])
        {
            var point = Vector2.Transform(Center + corner, toBody);
            corners.Add(new(point.X, point.Y));
        }
        return body.CreatePolygon(corners, Density);
    }
}
