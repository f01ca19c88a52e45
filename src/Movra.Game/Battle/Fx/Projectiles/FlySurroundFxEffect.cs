namespace Movra.Game;

/// <summary>
/// A projectile that circles its target for "surround_time" after arriving. "hit_delay_hidden_time" sets when it
/// disappears.
/// </summary>
public sealed class FlySurroundFxEffect : FlyFxEffect
{
    private Orbit m_orbit;
    private float m_surroundOverTime;
    private bool m_targetDieStop;

    protected override void OnInit()
    {
        m_orbit = new Orbit(m_prop);
        m_surroundOverTime = 0;
        m_targetDieStop = m_prop.GetBool("surround_target_die_stop");
        base.OnInit();
    }

    protected override void OnHit()
    {
        m_surroundOverTime = GetTime() + m_prop.GetFloat("surround_time");
        base.OnHit();
    }

    protected override void OnRenderFrameUpdate()
    {
        base.OnRenderFrameUpdate();
        var isOnBone = m_mode == MODE.LINE_LOCK_TARGET;
        if (!HasGraphics || State != STATE.INITED || m_flyState != FLY_STATE.END || GetTime() > m_surroundOverTime
            || (isOnBone && IsGone(m_lockedBone)) || (m_targetDieStop && m_sender.IsNullOrDead()))
            return;
        m_orbit.Advance(Transform, isOnBone ? m_lockedBone!.GetPosition() : m_lockedPos,
            m_surroundOverTime - GetTime());
    }
}
