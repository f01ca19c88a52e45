namespace Movra.Game;

/// <summary>
/// Stuns the unit for "keep_time" seconds. If that is 0, the stun lasts until another state replaces it.
/// </summary>
public class XDizzyState(string name, BehaviorController ctrl) : XCompatibleState(name, ctrl)
{
    protected float m_duration;

    private float m_overTime;
    private float? m_idle2StunOverTime;
    private string m_fx_uid = "";

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_fx_uid = AttachFx("fx_id");
        m_duration = cfg.GetFloat("keep_time", 3);
        m_overTime = GetTime() + m_duration;
        m_idle2StunOverTime = Play("Idle2Stun");
    }

    public override void OnSmartUpdate()
    {
        if (GetTime() > m_idle2StunOverTime)
        {
            m_idle2StunOverTime = null;
            Play("Stun");
        }
        else if (m_idle2StunOverTime is null && m_duration > 0 && GetTime() > m_overTime)
        {
            Finish();
        }
    }

    public override void End()
    {
        m_avatarCtrl.RemoveFX(m_fx_uid);
        base.End();
    }
}
