namespace Movra.Game;

/// <summary>Moves an effect around a centre, according to the "surround" columns of the effect's row.</summary>
internal struct Orbit(JsonTree fx)
{
    private const float MaxHeightOffset = 1.5f;

    private readonly SurroundCoordinates m_axis = (SurroundCoordinates)fx.GetInt("surround_coor");
    private Vector3? m_nextPos;
    private float m_angle;

    public float Radius { get; } = fx.GetFloat("surround_radius");

    /// <summary>
    /// The speed in degrees per second; for <see cref="SurroundCoordinates.TRIANGLE"/> in units of length per second.
    /// </summary>
    public float Speed { get; } = fx.GetFloat("surround_speed");

    /// <param name="axisAngle">The angle of the axis in radians, for <see cref="SurroundCoordinates.XY"/>. Callers pass
    /// a time, so that the axis turns.</param>
    public void Advance(Transform moved, Vector3 center, float axisAngle)
    {
        var step = Speed * BattleTimeMgr.instance.deltaTime;
        Vector3? axis = m_axis switch
        {
            SurroundCoordinates.Y => Vector3.UnitY,
            SurroundCoordinates.X => Vector3.UnitX,
            SurroundCoordinates.Z => Vector3.UnitZ,
            SurroundCoordinates.XY => new Vector3(MathF.Cos(axisAngle), MathF.Sin(axisAngle), 0),
            _ => null,
        };
        if (axis is { } rotationAxis)
            moved.RotateAround(center, rotationAxis, step);
        if (m_axis != SurroundCoordinates.TRIANGLE)
            return;
        var goal = m_nextPos ??= NextPoint(center);
        moved.LookAt(goal);
        moved.Position = Vectors.MoveToward(moved.Position, goal, step);
        if (Vector3.DistanceSquared(moved.Position, goal) < 0.01f)
            m_nextPos = null;
    }

    private Vector3 NextPoint(Vector3 center)
    {
        m_angle += GlobalManager.xRandom.GetRangedInt(100, 200) * Rotations.RadiansPerDegree;
        return center
            + new Vector3(Radius * MathF.Sin(m_angle), GlobalManager.xRandom.Range(-MaxHeightOffset, MaxHeightOffset),
                Radius * MathF.Cos(m_angle));
    }
}
