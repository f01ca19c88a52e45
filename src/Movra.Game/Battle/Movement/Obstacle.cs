namespace Movra.Game;

/// <summary>Something that units steer around.</summary>
public class Obstacle : Component
{
    /// <summary>Multiplies its push.</summary>
    public float repulsion = 1;

    public ObstacleType obstacleType;

    // The ends of a line.
    public SceneObject? pointA;
    public SceneObject? pointB;

    /// <summary>Of a sphere.</summary>
    public float radius = 1;

    /// <summary>The way from a place to the point of the obstacle that pushes.</summary>
    public Vector3 OffsetFrom(Vector3 place)
    {
        var way = Transform.Position - place;
        return obstacleType switch
        {
            ObstacleType.Sphere => way - MathUtils.Direction(way) * (radius / 2),
            ObstacleType.Line when pointA != null && pointB != null =>
                MathUtils.GetClosestPoint2Line(pointA.GetPosition(), pointB.GetPosition(), place) - place,
            _ => way,
        };
    }
}
