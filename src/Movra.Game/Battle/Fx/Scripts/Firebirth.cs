namespace Movra.Game;

/// <summary>Lets its object's particles begin late and stop after a while.</summary>
public sealed class Firebirth : Component
{
    /// <summary>Seconds until they begin.</summary>
    public float emittime = 0.3f;

    /// <summary>Seconds for which they come.</summary>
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
