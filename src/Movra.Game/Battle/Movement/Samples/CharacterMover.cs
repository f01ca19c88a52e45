namespace Movra.Game;

/// <summary>Moves its object by the vector that was last passed to <see cref="Move"/>, in every frame.</summary>
public sealed class CharacterMover : Component
{
    /// <summary>The speed in units per second for a vector of length 1.</summary>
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
