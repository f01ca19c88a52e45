/*
 * Brings the unit to a cell beside its target in "keep_time" seconds, by a jump in two halves or a
 * single dash. Start picks the cell and the movement. OnSmartUpdate steps through the phases,
 * applies the effects on arrival and finishes one update later.
 */
namespace Movra.Game;

/// <summary>
/// Moves the unit next to its target, applies effects to the target and leaves the unit there. The unit jumps if
/// "is_need_jump_offset" is 1, and dashes otherwise.
/// </summary>
public sealed class XJumpToTargetState(string name, BehaviorController ctrl) : XJumpState(name, ctrl)
{
    private JUMP_STATE m_state;
    private bool m_isNeedJumpOffset;

    private enum JUMP_STATE
    {
        JUMP,
        DOWN,
        END,
    }

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_state = JUMP_STATE.JUMP;
        m_isNeedJumpOffset = cfg.GetInt("is_need_jump_offset") == 1;
        // Uses the cell behind the target if there is none in front. Without either, TryTakeOff
        // ends the state.
        if (!TryTakeOff(FirstTarget?.GetFrontGridPosition(1) ?? FirstTarget?.GetRearGridPosition(1)))
            return;
        if (m_isNeedJumpOffset)
            Rise(m_duration * 0.5f);
        else
            BattleMotion.MoveAlong(unitObject, TweenName, [m_oldPos, m_targetPos], m_duration, Easing.InQuad);
    }

    public override void OnSmartUpdate()
    {
        if (Elapsed <= (m_state == JUMP_STATE.JUMP ? m_duration * 0.5f : m_duration))
            return;
        switch (m_state++)
        {
            case JUMP_STATE.JUMP:
                // A dash already covers the full duration, so this phase only advances.
                if (m_isNeedJumpOffset)
                    Fall(m_duration * 0.5f);
                break;
            // A dead target leads to the default case, which finishes without effects.
            case JUMP_STATE.DOWN when !m_target.IsNullOrDead():
                ApplyEffects(m_target!);
                unitObject.LookAtGroundPosition(m_target!.GetPosition());
                break;
            default:
                Finish();
                break;
        }
    }
}
