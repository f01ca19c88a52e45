namespace Movra.Game;

/// <summary>An object around which units steer.</summary>
public class Obstacle : Component
{
    /// <summary>Multiplies the force with which the obstacle pushes units away.</summary>
    public float repulsion = 1;

    public ObstacleType obstacleType;

    // The ends of an obstacle that is a line.
    public SceneObject? pointA;
    public SceneObject? pointB;

    /// <summary>The diameter, not the radius, of a spherical obstacle.</summary>
    public float radius = 1;

    /// <summary>Returns the vector from a position to the nearest point of the obstacle.</summary>
    public Vector3 OffsetFrom(Vector3 position)
    {
        var offset = Transform.Position - position;
        return obstacleType switch
        {
            ObstacleType.Sphere => offset - MathUtils.Direction(offset) * (radius / 2),
            ObstacleType.Line when pointA != null && pointB != null =>
                MathUtils.GetClosestPoint2Line(pointA.GetPosition(), pointB.GetPosition(), position) - position,
            _ => offset,
        };
    }
}
