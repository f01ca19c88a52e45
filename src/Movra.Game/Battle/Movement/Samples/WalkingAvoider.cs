namespace Movra.Game;

/// <summary>A character that finds a path to a position and steers around obstacles.</summary>
public abstract class WalkingAvoider : Avoider
{
    /// <summary>The distance at which a position counts as reached.</summary>
    public float waypointDistance = 1;

    public float moveSpeed = 0.5f;

    private readonly Route m_path = new();

    protected bool IsAt(Vector3 position) => Vector3.Distance(Transform.Position, position) < waypointDistance;

    /// <summary>Returns the direction to take towards a position, adjusted for the obstacles.</summary>
    protected Vector3 DirectionTo(Vector3 position)
    {
        m_path.TryGetDirection(Transform.Position, position, out var direction, out _);
        return AvoidObstacles(direction);
    }

    protected void Walk(Vector3 move) => Object.CheckAddComponent<CharacterMover>().Move(move * moveSpeed);
}
