namespace Movra.Game;

/// <summary>Moves its object to the left again and again, to hint at a direction.</summary>
public sealed class XMove : Component
{
    private Vector3 m_start;
    private float m_moved;

    public enum STATE
    {
        RUN = 0,
        STOP = 1,
    }

    public STATE m_state { get; private set; } = STATE.STOP;

    /// <summary>The speed in units per second.</summary>
    public float speed { get; set; } = 50;

    /// <summary>The distance in units after which the movement starts again.</summary>
    public float distance { get; set; } = 15;

    /// <summary>Starts the movement.</summary>
    public void Open()
    {
        Close();
        m_start = Transform.LocalPosition;
        m_moved = 0;
        m_state = STATE.RUN;
    }

    /// <summary>Stops the movement and returns the object to its start.</summary>
    public void Close()
    {
        if (m_state == STATE.RUN)
            Transform.LocalPosition = m_start;
        m_state = STATE.STOP;
    }

    protected override void OnFrame()
    {
        if (m_state != STATE.RUN)
            return;
        m_moved = (m_moved >= distance ? 0 : m_moved) + speed * Time.Delta;
        Transform.LocalPosition = m_start - new Vector3(m_moved, 0, 0);
    }
}
