namespace Movra.Game;

/// <summary>Calculates how far a projectile sways from its straight path.</summary>
internal readonly struct Wobble
{
    private readonly FlyFxEffect.RandomMoveCoordinates m_plane;
    private readonly float m_startTime;
    private readonly float m_deltaSpeed;
    private readonly float m_speed;
    private readonly float m_radiusX;
    private readonly float m_radiusY;
    private readonly int m_direction;

    public Wobble(JsonTree fx, float now)
    {
        var radius = fx.GetFloat("fly_random_radius");
        if (radius <= 0)
            return;
        m_plane = (FlyFxEffect.RandomMoveCoordinates)fx.GetInt("fly_random_coor");
        m_startTime = now;
        m_deltaSpeed = fx.GetFloat("fly_random_speed");
        (m_radiusX, m_radiusY, m_speed) = (RandomUpTo(radius), RandomUpTo(radius), RandomUpTo(m_deltaSpeed));
        m_direction = RandomSign();
        m_radiusX *= RandomSign();
        m_radiusY *= RandomSign();

        static float RandomUpTo(float max) => GlobalManager.xRandom.Range(max / 20, max * 100) / 100;

        static int RandomSign() => GlobalManager.xRandom.value < 0.5f ? 1 : -1;
    }

    public Vector3 OffsetAt(float now)
    {
        var t = now - m_startTime;
        var a = MathF.Sin(t * m_speed) * m_radiusX;
        var b = MathF.Sin(t * m_speed + t * m_direction * MathF.PI / 2 + MathF.Sin(t * m_deltaSpeed)) * m_radiusY;
        return m_plane switch
        {
            FlyFxEffect.RandomMoveCoordinates.XY => new Vector3(a, b, 0),
            FlyFxEffect.RandomMoveCoordinates.XZ => new Vector3(a, 0, b),
            FlyFxEffect.RandomMoveCoordinates.YZ => new Vector3(0, a, b),
            _ => new Vector3(a, b, (a + b) * 0.5f * m_direction),
        };
    }
}
