namespace Movra.Game;

/// <summary>Starts its object's particles after a delay and stops them after a while.</summary>
public sealed class Firebirth : Component
{
    /// <summary>Seconds until the particles start.</summary>
    public float emittime = 0.3f;

    /// <summary>How many seconds the particles are emitted.</summary>
    public float endemittime = 3;

    private ParticleSystem? m_particles;

    protected override void OnStarted()
    {
        m_particles = Object.GetComponent<ParticleSystem>();
        m_particles?.Stop();
        m_particles?.Clear();
    }

    protected override void OnFrame()
    {
        emittime -= Time.Delta;
        if (emittime < 0 && emittime > -endemittime)
            m_particles?.Play();
        else
            m_particles?.Stop();
    }
}
