/*
 * Selects how Obstacle.OffsetFrom measures the way from a unit to an obstacle.
 */
namespace Movra.Game;

public enum ObstacleType
{
    Point = 0,
    Line = 1,
    Sphere = 2,
}
