namespace Movra.Game;

/// <summary>Emits two glows at the arrow's tip each time the arrow comes down.</summary>
public sealed class ArrowAnimationUtil : XUIBehaviour
{
    private const float SecondGlowDelay = 0.3f;

    private float m_secondsInCycle;
    private double? m_secondGlowAt;

    /// <summary>The duration of one movement of the arrow up and down, in seconds.</summary>
    public float cycle { get; set; } = 1;

    public void AnimationComplete()
    {
        Emit("effect");
        m_secondGlowAt = Time.Now + SecondGlowDelay;
    }

    protected override void OnRenderFrameUpdate()
    {
        m_secondsInCycle += Time.Delta;
        if (m_secondsInCycle >= cycle)
        {
            m_secondsInCycle %= cycle;
            AnimationComplete();
        }
        if (Time.Now >= m_secondGlowAt)
        {
            m_secondGlowAt = null;
            Emit("effect/effect2");
        }
    }

    private void Emit(string effectPath) => Object.Parent?.Find(effectPath)?.GetComponent<ParticleSystem>()?.Emit(1);
}
