/*
 * Runs three timed phases: Start begins the rise, and OnSmartUpdate moves on whenever m_overTime
 * has passed, until the state removes itself from its parent. End cleans up from any phase.
 */
namespace Movra.Game;

/// <summary>
/// Throws the unit up by "height", keeps it in the air for "floating_time" and drops it. "keep_time" is the total time
/// of the rise and the fall.
/// </summary>
public sealed class XBounceState(string name, BehaviorController ctrl) : XCompatibleState(name, ctrl)
{
    private const string RiseTween = "BounceUp";
    private const string FallTween = "BounceDown";

    private Phase m_state;
    private float m_overTime;
    private string m_fx_uid = "";
    /// <summary>
    /// The ground point where the fall ends. A unit that is already in the air therefore lands
    /// instead of returning to its earlier height.
    /// </summary>
    private Vector3 m_oldPos;

    private enum Phase
    {
        UP,
        FLOATING,
        DOWN,
    }

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_fx_uid = AttachFx("fx_id");
        Play("Idle");
        // The rise takes 3/5 of keep_time and the fall 2/5. With keep_time 1 and floating_time
        // 0.5, the phases end after about 0.6, 1.1 and 1.5.
        var (height, time) = (cfg.GetFloat("height"), cfg.GetFloat("keep_time"));
        (m_state, m_oldPos, m_overTime) = (Phase.UP, GridManagerBase.SnapToGround(Position), GetTime() + time * 3 / 5);
        BattleMotion.MoveTo(unitObject, RiseTween, Position + Vector3.UnitY * height, time * 3 / 5);
        Recorder.RecordBounce(unitObject, height, cfg.GetFloat("floating_time"), time);
    }

    public override void OnSmartUpdate()
    {
        if (GetTime() <= m_overTime)
            return;
        // Switches on the phase that has just ended and stores the next one.
        switch (m_state++)
        {
            case Phase.UP:
                m_overTime = GetTime() + m_statePs.GetFloat("floating_time");
                break;
            case Phase.FLOATING:
                var fall = m_statePs.GetFloat("keep_time") * 2 / 5;
                BattleMotion.MoveTo(unitObject, FallTween, m_oldPos, fall);
                m_overTime = GetTime() + fall;
                break;
            default:
                FinishOnlyThis();
                break;
        }
    }

    public override void End()
    {
        m_avatarCtrl.RemoveFX(m_fx_uid);
        // Stops both movements before setting the position, because an unfinished one could move
        // the unit away again.
        Tween.StopAll(unitObject, RiseTween);
        Tween.StopAll(unitObject, FallTween);
        unitObject.SetPosition(m_oldPos);
        base.End();
    }
}
