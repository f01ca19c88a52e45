namespace Movra.Game;

/// <summary>The obstacles that units steer around.</summary>
public class ObstacleManager : Component
{
    private static readonly List<Obstacle> s_obstacles = [];

    public static ObstacleManager? instance { get; private set; }

    public static void AddObstacle(Obstacle? ob)
    {
        if (ob != null)
            s_obstacles.Add(ob);
    }

    protected override void OnCreated() => instance = this;
}
