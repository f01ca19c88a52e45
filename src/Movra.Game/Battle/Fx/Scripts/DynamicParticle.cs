namespace Movra.Game;

/// <summary>One drop that a <see cref="ParticleGenerator"/> has created.</summary>
public sealed class DynamicParticle : Component
{
    public enum STATES
    {
        WATER = 0,
        GAS = 1,
        LAVA = 2,
        NONE = 3,
    }

    public void Begin(STATES state, float lifeTime)
    {
        Object.Need<Body2D>().UseGravity = state is STATES.WATER or STATES.LAVA;
        Object.GetComponent<Widget>()?.Color = state switch
        {
            STATES.WATER => new Color(0.3f, 0.65f, 1),
            STATES.LAVA => new Color(1, 0.4f, 0.1f),
            _ => Color.White,
        };
        Destroy(Object, lifeTime);
    }
}
