namespace Movra.Game;

/// <summary>Walks its object along the way that it was last given.</summary>
public sealed class CharacterMover : Component
{
    /// <summary>Units a second for a way of length 1.</summary>
    public float speed = 6;

    private Vector3 m_move;

    public void Move(Vector3 move) => m_move = move with { Y = 0 };

    protected override void OnFrame()
    {
        if (m_move == Vector3.Zero)
            return;
        Transform.Position += m_move * (speed * Time.Delta);
        Transform.Forward = m_move;
    }
}
