namespace Movra.Game;

/// <summary>The circling of an effect, as the "surround" columns of its row tell it.</summary>
internal struct Orbit(JsonTree fx)
{
    private const float Rise = 1.5f;

    private readonly SurroundCoordinates m_surroundCoor = (SurroundCoordinates)fx.GetInt("surround_coor");
    private Vector3? m_nextPos;
    private float m_rad;

    public float Radius { get; } = fx.GetFloat("surround_radius");

    /// <summary>Degrees a second; units a second between points.</summary>
    public float Speed { get; } = fx.GetFloat("surround_speed");

    /// <param name="phase">Seconds that turn a turning axis.</param>
    public void Step(Transform moved, Vector3 center, float phase)
    {
        var step = Speed * BattleTimeMgr.instance.deltaTime;
        Vector3? axis = m_surroundCoor switch
        {
            SurroundCoordinates.Y => Vector3.UnitY,
            SurroundCoordinates.X => Vector3.UnitX,
            SurroundCoordinates.Z => Vector3.UnitZ,
            SurroundCoordinates.XY => new Vector3(MathF.Cos(phase), MathF.Sin(phase), 0),
            _ => null,
        };
        if (axis is { } about)
            moved.RotateAround(center, about, step);
        if (m_surroundCoor != SurroundCoordinates.TRIANGLE)
            return;
        var goal = m_nextPos ??= NextPoint(center);
        moved.LookAt(goal);
        moved.Position = Vectors.MoveToward(moved.Position, goal, step);
        if (Vector3.DistanceSquared(moved.Position, goal) < 0.01f)
            m_nextPos = null;
    }

    private Vector3 NextPoint(Vector3 center)
    {
        m_rad += GlobalManager.xRandom.GetRangedInt(100, 200) * Rotations.ToRadians;
        return center
            + new Vector3(Radius * MathF.Sin(m_rad), GlobalManager.xRandom.Range(-Rise, Rise),
                Radius * MathF.Cos(m_rad));
    }
}
