using Movra.Engine.Navigation;

namespace Movra.Game;

/// <summary>Keeps the list of obstacles around which units steer.</summary>
public class ObstacleManager : Component
{
    private static List<Obstacle> obstacles = [];

    public static ObstacleManager? instance { get; private set; }

    /// <summary>Replaces the list with the active obstacles of the current scene.</summary>
    public static void Init() =>
        obstacles = GameHost.Current.Scenes.FindAll<Obstacle>().FindAll(static ob => ob.IsRunning);

    public static void AddObstacle(Obstacle? obstacle)
    {
        if (obstacle != null)
            obstacles.Add(obstacle);
    }

    public static void RemoveObstacle(Obstacle? obstacle) => obstacles.Remove(obstacle!);

    /// <summary>Changes a movement so that it leads around nearby obstacles ahead.</summary>
    /// <param name="avoidEdges">Whether the edge of the walkable ground counts as an obstacle too.</param>
    /// <returns>The length of the changed movement.</returns>
    public static float CalculateObstacleAvoidance(ref Vector3 move, IAvoider avoider, bool avoidEdges)
    {
        var (position, facing) = (avoider.Transform.Position, avoider.Transform.Forward);
        var sqrReach = avoider.avoidanceDistance * avoider.avoidanceDistance;
        var pushes = Vector3.Zero;
        foreach (var obstacle in obstacles)
        {
            if (obstacle == null || !obstacle.IsRunning || obstacle == avoider.ownObstacle)
                continue;
            var offset = obstacle.OffsetFrom(position);
            var toward = MathUtils.Direction(
                obstacle.obstacleType == ObstacleType.Sphere ? obstacle.Transform.Position - position : offset);
            if (offset.LengthSquared() < sqrReach && Vectors.Angle(facing, toward) < avoider.avoidanceAngle)
                pushes += Vector3.Reflect(facing, toward)
                    * (obstacle.repulsion * Strength(avoider, offset.LengthSquared() / sqrReach));
        }
        if (avoidEdges && PathFinder.Current.TryFindEdge(position, out var distance, out var normal, within: 1)
            && Vectors.Angle(facing, -normal) < avoider.avoidanceAngle)
            pushes += normal * Strength(avoider, distance);
        move = move * avoider.persistance + pushes;
        return move.Length();
    }

    protected override void OnCreated() => instance = this;

    protected override void OnStarted() => Init();

    private static float Strength(IAvoider avoider, float relativeDistance) =>
        avoider.avoidanceStrength * (1 - MathF.Pow(Math.Clamp(relativeDistance, 0, 1), avoider.avoidancePower));
}
