namespace Movra.Game;

/// <summary>Makes the unit stagger, then stuns it for "keep_time" seconds.</summary>
public sealed class XLeanBackAndDizzyState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    private Phase m_state;
    private float m_overTime;
    private string m_fx_uid = "";

    private enum Phase
    {
        LEAN_BACK,
        IDLE2STUN,
        DIZZY,
    }

    public override CastPolicy CastingPolicy => CastPolicy.Interrupted;

    public override bool IsCanUseActivateSkill() => false;

    public override bool CanTransferTo(string new_state, JsonTree ps) =>
        new_state is "Happy" or "CombatOver" or "Death";

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        (m_state, m_fx_uid, m_overTime) = (Phase.LEAN_BACK, "", Play("Damage"));
    }

    public override void OnSmartUpdate()
    {
        if (GetTime() <= m_overTime)
            return;
        switch (m_state++)
        {
            case Phase.LEAN_BACK:
                m_overTime = Play("Idle2Stun");
                break;
            case Phase.IDLE2STUN:
                Play("Stun");
                m_fx_uid = AttachFx("fx_id");
                m_overTime = GetTime() + m_statePs.GetFloat("keep_time", 3);
                break;
            default:
                Finish();
                break;
        }
    }

    public override void End()
    {
        m_avatarCtrl.RemoveFX(m_fx_uid);
        base.End();
    }
}
