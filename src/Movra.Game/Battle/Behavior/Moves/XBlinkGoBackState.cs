namespace Movra.Game;

/// <summary>
/// Teleports the unit behind its target, applies effects to the target after "keep_time" seconds, and teleports the
/// unit back.
/// </summary>
public sealed class XBlinkGoBackState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    private Phase m_state;
    private SceneObject? m_target;
    private Vector3 m_oldPos;
    private float endTime;

    private enum Phase
    {
        APPLY_EFFECTS,
        TELEPORT_BACK,
        FINISH,
    }

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        if ((m_target = FirstTarget)?.GetRearGridPosition(1) is not { } behind)
        {
            Finish();
            return;
        }

        (m_state, m_oldPos, endTime) = (Phase.APPLY_EFFECTS, Position, GetTime() + cfg.GetFloat("keep_time"));
        m_movCtrl.Teleport(behind, m_target);
    }

    public override void OnSmartUpdate()
    {
        if (GetTime() <= endTime)
            return;
        switch (m_state++)
        {
            case Phase.APPLY_EFFECTS when !m_target.IsNullOrDead():
                foreach (var effect in m_statePs.GetStringList("attach_effect_id"))
                    AddObjectEffecTo(m_target!, effect, unitObject);
                break;
            case Phase.TELEPORT_BACK:
                TeleportTo(m_oldPos);
                break;
            case Phase.FINISH:
                Finish();
                break;
        }
    }
}
