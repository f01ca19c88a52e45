namespace Movra.Game;

/// <summary>
/// A moving obstacle that steers around other obstacles. Its direction is averaged over its last ten steps.
/// </summary>
public abstract class Avoider : Obstacle, IAvoider
{
    /// <summary>Whether the edge of the walkable ground pushes this object away too.</summary>
    public bool avoidEdges = true;

    private readonly Vector3[] m_recentMoves = new Vector3[10];
    private int m_nextMoveIndex;

    public float avoidanceDistance { get; set; } = 3;

    public float avoidanceAngle { get; set; } = 90;

    public float avoidanceStrength { get; set; } = 4;

    public float avoidancePower { get; set; } = 0.1f;

    public float persistance { get; set; } = 1;

    public Obstacle? ownObstacle => this;

    protected Vector3 AvoidObstacles(Vector3 move)
    {
        ObstacleManager.CalculateObstacleAvoidance(ref move, this, avoidEdges);
        return move;
    }

    protected Vector3 SmoothDirection(Vector3 move)
    {
        m_recentMoves[m_nextMoveIndex] = move;
        m_nextMoveIndex = (m_nextMoveIndex + 1) % m_recentMoves.Length;
        var sum = Vector3.Zero;
        foreach (var recent in m_recentMoves)
            sum += recent;
        return sum / m_recentMoves.Length;
    }
}
