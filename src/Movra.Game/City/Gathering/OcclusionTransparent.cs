/*
 * While there is a hero, casts a ray each frame from the camera to a point above his feet and
 * lowers the alpha of the Toon models it hits. Comparing this frame's hits in m_blocking with the
 * previous frame's in m_faded shows which trees to restore.
 */
using Movra.Engine.Drawing.Shapes;

namespace Movra.Game;

/// <summary>Attached to the camera. Makes trees transparent while they hide the city's hero.</summary>
public sealed class OcclusionTransparent : Component
{
    private const float destTransparent = 0.2f;
    private const float fadeInTime = 0.1f;

    private static readonly int transparentLayer = Layers.GetMask("Tree");

    private readonly List<RayHit> m_hits = [];
    private List<Toon> m_blocking = [];
    private List<Toon> m_faded = [];

    /// <summary>Height above the hero's feet that must stay visible.</summary>
    public float height { get; set; }

    protected override void OnFrame()
    {
        if (InputMgr.instance?.mainHero is not { } hero)
            return;
        var lineOfSight = hero.GetPosition() + Vector3.UnitY * height - Transform.Position;
        PhysicsWorld.Current.RaycastAll(new Ray(Transform.Position, lineOfSight), m_hits, lineOfSight.Length(),
            transparentLayer);
        foreach (var hit in m_hits)
        {
            if (hit.Object.GetComponentInChildren<Toon>() is not { } toon)
                continue;
            // From 1 to 0.2 takes 0.1 seconds: a frame of 0.02 seconds subtracts 0.16, so five
            // frames reach the minimum.
            toon.Alpha = Math.Max(destTransparent, toon.Alpha - (1 - destTransparent) * Time.Delta / fadeInTime);
            m_blocking.Add(toon);
        }
        // A tree may have been destroyed since the previous frame, hence the null check.
        foreach (var toon in m_faded)
            if (toon != null && !m_blocking.Contains(toon))
                toon.Alpha = 1;
        (m_faded, m_blocking) = (m_blocking, m_faded);
        // After the swap this list still holds the previous frame's trees.
        m_blocking.Clear();
    }
}
