/*
 * Adds a rectangle to a 2D body as a polygon, transforming each corner separately so that rotation
 * and uneven scale carry over.
 */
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
        var halfSize = Size / 2;
        var vertices = new Vertices(4);
        // Goes round the outline in order: a size of 100 by 60 gives (-50, -30), (50, -30), (50,
        // 30), (-50, 30).
        foreach (var corner in (ReadOnlySpan<Vector2>)[-halfSize, new(halfSize.X, -halfSize.Y), halfSize,
            new(-halfSize.X, halfSize.Y)])
        {
            var point = Vector2.Transform(Center + corner, toBody);
            vertices.Add(new(point.X, point.Y));
        }
        return body.CreatePolygon(vertices, Density);
    }
}
