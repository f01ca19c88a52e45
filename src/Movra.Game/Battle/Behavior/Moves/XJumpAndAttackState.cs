/*
 * Runs a jump attack as a chain of phases, at most one per update. Start launches the rise;
 * OnSmartUpdate then starts the fall, applies the effects, adds the hit effect, teleports the unit
 * back and finishes. A dead target cuts the chain short.
 */
namespace Movra.Game;

/// <summary>
/// Makes the unit jump in front of its target, applies effects to the target in two steps, and teleports the unit back.
/// </summary>
public sealed class XJumpAndAttackState(string name, BehaviorController ctrl) : XJumpState(name, ctrl)
{
    private Phase m_state;

    private enum Phase
    {
        JUMP,
        DOWN,
        ATTACK,
        COMBO,
        BACK,
    }

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_state = Phase.JUMP;
        if (TryTakeOff(FirstTarget?.GetFrontGridPosition(1)))
            Rise(m_duration * 2 / 3);
    }

    public override void OnSmartUpdate()
    {
        // With a "keep_time" of 0.9, the fall starts after 0.6 seconds and the other phases follow
        // on successive updates after 0.9.
        if (Elapsed <= (m_state == Phase.JUMP ? m_duration * 2 / 3 : m_duration))
            return;
        if (m_state is Phase.DOWN or Phase.ATTACK && m_target.IsNullOrDead())
            m_state = Phase.COMBO;
        // The phase advances even if no case matches, so an empty "complete_fx_id" doesn't stall
        // the chain.
        switch (m_state++)
        {
            case Phase.JUMP:
                Fall(m_duration / 3);
                break;
            case Phase.DOWN:
                AttachFx("fx_id");
                ApplyEffects(m_target!);
                break;
            case Phase.ATTACK when m_statePs.GetString("complete_fx_id") is { Length: > 0 } effect:
                AttachFx("hit_fx_id");
                AddObjectEffecTo(m_target!, effect);
                break;
            case Phase.COMBO:
                Tween.StopAll(unitObject, TweenName);
                TeleportTo(m_oldPos);
                break;
            case Phase.BACK:
                Finish();
                break;
        }
    }
}
