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

    /// <summary>The size of an obstacle that is a sphere. Its surface is half this distance from the centre.</summary>
    public float radius = 1;

    /// <summary>Returns the vector from a position to the point of the obstacle that pushes units away.</summary>
    public Vector3 OffsetFrom(Vector3 place)
    {
        var offset = Transform.Position - place;
        return obstacleType switch
        {
            ObstacleType.Sphere => offset - MathUtils.Direction(offset) * (radius / 2),
            ObstacleType.Line when pointA != null && pointB != null =>
                MathUtils.GetClosestPoint2Line(pointA.GetPosition(), pointB.GetPosition(), place) - place,
            _ => offset,
        };
    }
}
