/*
 * Draws beams from the shooter's bone to the visible projectile after each flight step, and
 * removes them on a hit or on disposal.
 */
namespace Movra.Game;

/// <summary>A projectile that stays connected to its shooter by beams.</summary>
public sealed class FlyChainEffect : FlyFxEffect
{
    private Beams m_beams;

    public override void Dispose()
    {
        m_beams.Clear();
        m_beams = default;
        base.Dispose();
    }

    protected override void OnInit()
    {
        // The base call chooses m_mode, so it must come first. Arcs and flights to a point get no
        // beams here.
        base.OnInit();
        if (m_mode == MODE.LINE_LOCK_TARGET)
            m_beams = new Beams(fxObject);
    }

    protected override void OnRenderFrameUpdate()
    {
        base.OnRenderFrameUpdate();
        if (m_flyState != FLY_STATE.END && m_srcBone != null && fxObject != null)
            m_beams.Connect(m_srcBone, fxObject);
    }

    protected override void OnHit()
    {
        m_beams.Clear();
        base.OnHit();
    }
}
