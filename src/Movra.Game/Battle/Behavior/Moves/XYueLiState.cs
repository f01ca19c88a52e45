namespace Movra.Game;

/// <summary>
/// Makes the unit hold a pose and apply effects to itself. Ends after "keep_time" seconds, or as soon as a cell is free
/// from which the unit can attack.
/// </summary>
public sealed class XYueLiState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    private Phase m_state;
    private float m_overTime;

    private enum Phase
    {
        IDLE,
        ATTACK,
        BACK,
    }

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        Play("Idle_2", GetSoundName("Idle_2"));
        (m_state, m_overTime) = (Phase.IDLE, GetTime() + cfg.GetFloat("keep_time"));
    }

    public override void OnSmartUpdate()
    {
        switch (m_state)
        {
            case Phase.IDLE:
                ApplyEffects(unitObject);
                m_state = CanAdvance() ? Phase.BACK : Phase.ATTACK;
                break;
            case Phase.ATTACK when GetTime() > m_overTime || CanAdvance():
                m_state = Phase.BACK;
                break;
            case Phase.BACK:
                AttachFx("complete_fx_id");
                Finish();
                break;
        }
    }

    public override void End()
    {
        if (!unitObject.IsDead())
            m_statePs.GetStringList("attach_effect_id").ForEach(m_effectCtrl.RemoveEffects);
        base.End();
    }

    private bool CanAdvance() =>
        m_behaviorCtrl.refTarget is var enemy && !enemy.IsNullOrDead() && !m_behaviorCtrl.isNoMove
        && Grid.FindEmptyGridToGo(unitObject, enemy!, Reach).result == FIND_GRID_RESULT.FOUND;
}
