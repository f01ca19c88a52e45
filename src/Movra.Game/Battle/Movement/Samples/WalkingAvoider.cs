namespace Movra.Game;

/// <summary>A character who finds his way to a place and steers around obstacles on it.</summary>
public abstract class WalkingAvoider : Avoider
{
    /// <summary>So near he has arrived.</summary>
    public float waypointDistance = 1;

    public float moveSpeed = 0.5f;

    private readonly Route m_path = new();

    protected bool IsAt(Vector3 place) => Vector3.Distance(Transform.Position, place) < waypointDistance;

    /// <summary>The direction of the way to a place, bent by the obstacles.</summary>
    protected Vector3 Toward(Vector3 place)
    {
        m_path.TryStep(Transform.Position, place, out var direction, out _);
        return Pushed(direction);
    }

    protected void Walk(Vector3 move) => Object.CheckAddComponent<CharacterMover>().Move(move * moveSpeed);
}
