namespace Movra.Game;

/// <summary>
/// A projectile that circles its target for "surround_time" seconds after the hit. It disappears
/// "hit_delay_hidden_time" seconds after the hit, even if it is still circling.
/// </summary>
public sealed class FlySurroundFxEffect : FlyFxEffect
{
    private Orbit m_orbit;
    private float m_orbitEndTime;
    private bool m_stopsWhenSenderDies;

    protected override void OnInit()
    {
        m_orbit = new Orbit(m_prop);
        m_orbitEndTime = 0;
        m_stopsWhenSenderDies = m_prop.GetBool("surround_target_die_stop");
        base.OnInit();
    }

    protected override void OnHit()
    {
        m_orbitEndTime = GetTime() + m_prop.GetFloat("surround_time");
        base.OnHit();
    }

    protected override void OnRenderFrameUpdate()
    {
        base.OnRenderFrameUpdate();
        var isOnBone = m_mode == MODE.LINE_LOCK_TARGET;
        if (!HasGraphics || State != STATE.INITED || m_flyState != FLY_STATE.END || GetTime() > m_orbitEndTime
            || (isOnBone && IsGone(m_lockedBone)) || (m_stopsWhenSenderDies && m_sender.IsNullOrDead()))
            return;
        m_orbit.Advance(Transform, isOnBone ? m_lockedBone!.GetPosition() : m_lockedPos,
            m_orbitEndTime - GetTime());
    }
}
