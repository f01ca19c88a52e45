namespace Movra.Game;

/// <summary>
/// Teleports the unit to each target in turn and hits it, then teleports the unit back. The unit can't be targeted
/// during this time.
/// </summary>
public sealed class XShunShenZhuaJiState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    private readonly List<SceneObject?> m_targets = [];
    private Phase m_state;
    private SceneObject? m_target;
    private Vector3 m_oldPos;

    private enum Phase
    {
        PRE,
        FLASH,
        ATTACK,
        BACK,
    }

    public override bool IsTrackable() => false;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        // Copies the targets, because the attack that started this state may still be iterating over the original list.
        m_targets.AddRange(Targets);
        (m_state, m_oldPos) = (Phase.PRE, Position);
        m_behaviorCtrl.AddBati();
        if (m_targets.Count == 0)
            Finish();
    }

    public override void OnLogicFrameUpdate()
    {
        switch (m_state)
        {
            case Phase.PRE:
                m_state = Phase.FLASH;
                break;
            case Phase.FLASH:
                m_target = m_targets.Find(static target => !target.IsNullOrDead());
                m_state = m_target == null ? Phase.BACK : Phase.ATTACK;
                if (m_target != null)
                    FlashTo(m_target);
                break;
            case Phase.ATTACK:
                m_state = Phase.FLASH;
                m_targets.Remove(m_target);
                if (m_target.IsNullOrDead())
                    break;
                DoDamage(m_target!, m_statePs.GetFloat("depth"));
                ApplyEffects(m_target!);
                break;
            default:
                TeleportTo(m_oldPos);
                AttachFx("fx_id");
                Finish();
                break;
        }
    }

    public override void End()
    {
        m_behaviorCtrl.ReduceBati();
        m_targets.Clear();
        base.End();
    }

    private void FlashTo(SceneObject target)
    {
        if (Grid.FindEmptyGridNearby(target, false, false) is not -1 and var cell)
            m_movCtrl.Teleport(Grid.GetGridCenter(cell), target);
        AttachFx("fx_id");
        AttachFx("hit_fx_id");
    }
}
