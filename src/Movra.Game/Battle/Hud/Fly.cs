namespace Movra.Game;

/// <summary>Moves its object straight ahead for a while and then deactivates it.</summary>
public sealed class Fly : Component
{
    public float speed = 10;
    public float delay = 1;
    public float flyTime = 2;

    private double m_startTime;

    protected override void OnEnabled() => m_startTime = Time.Now + delay;

    protected override void OnFixedStep()
    {
        if (Time.Now >= m_startTime + flyTime)
            Object.SetActive(false);
        else if (Time.Now >= m_startTime)
            Transform.Position += Transform.Forward * (speed * Time.FixedStep);
    }
}
