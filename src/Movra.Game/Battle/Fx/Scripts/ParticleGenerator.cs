namespace Movra.Game;

/// <summary>Emits drops of liquid that fall between widgets and bounce off them.</summary>
public sealed class ParticleGenerator : Component
{
    private const float SPAWN_INTERVAL = 0.025f;

    /// <summary>How many seconds a drop exists.</summary>
    public int PARTICLE_LIFETIME = 3;
    public Vector3 particleForce;
    public DynamicParticle.STATES particlesState;
    public SceneObject? particlesParent;

    private double lastSpawnTime = double.MinValue;

    protected override void OnFrame()
    {
        if (Time.Now <= lastSpawnTime + SPAWN_INTERVAL
            || ResourceManager.Load<Template>("LiquidPhysics/DynamicParticle") is not { } drop)
            return;
        var particle = drop.Instantiate(particlesParent, Transform.Position, Quaternion.Identity);
        particle.Need<Body2D>().AddForce(new Vector2(particleForce.X, particleForce.Y));
        particle.Need<DynamicParticle>().Begin(particlesState, PARTICLE_LIFETIME);
        lastSpawnTime = Time.Now;
    }
}
