using Movra.Engine.Drawing.Shapes;

namespace Movra.Game;

/// <summary>Attached to the camera. Makes trees transparent while they hide the city's hero.</summary>
public sealed class OcclusionTransparent : Component
{
    private const float destTransparent = 0.2f;
    private const float fadeInTime = 0.1f;

    private static readonly int transparentLayer = Layers.Mask("Tree");

    private readonly List<RayHit> m_hits = [];
    private List<Toon> m_blocking = [];
    private List<Toon> m_faded = [];

    /// <summary>Height above the hero's feet that must stay visible.</summary>
    public float height { get; set; }

    protected override void OnFrame()
    {
        if (InputMgr.instance?.mainHero is not { } hero)
            return;
        var sight = hero.GetPosition() + Vector3.UnitY * height - Transform.Position;
        PhysicsWorld.Current.RaycastAll(new Ray(Transform.Position, sight), m_hits, sight.Length(), transparentLayer);
        foreach (var hit in m_hits)
        {
            if (hit.Object.GetComponentInChildren<Toon>() is not { } look)
                continue;
            look.Fade = Math.Max(destTransparent, look.Fade - (1 - destTransparent) * Time.Delta / fadeInTime);
            m_blocking.Add(look);
        }
        foreach (var look in m_faded)
            if (look != null && !m_blocking.Contains(look))
                look.Fade = 1;
        (m_faded, m_blocking) = (m_blocking, m_faded);
        m_blocking.Clear();
    }
}
