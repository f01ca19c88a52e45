namespace Movra.Game;

/// <summary>
/// Jumps within "keep_time" seconds to a cell beside the first of "targets". The path is a straight line up to the
/// highest point and another one down.
/// </summary>
public abstract class XJumpState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    protected const string TweenName = "JumpAndAttack";

    private const float Angle = 50;
    private const float MinHeight = 2.5f;

    protected SceneObject? m_target;
    protected Vector3 m_oldPos;
    protected Vector3 m_targetPos;
    protected float m_keepTime;

    private float startTime;
    private Vector3 m_midPoint;

    protected float Elapsed => GetTime() - startTime;

    /// <summary>
    /// Prepares the jump and turns to the target. Without a place to land, ends the state and returns false.
    /// </summary>
    protected bool TryTakeOff(Vector3? landing)
    {
        if (landing is not { } goal)
        {
            Finish();
            return false;
        }

        (m_target, m_targetPos, m_oldPos) = (FirstTarget, goal, GridManagerBase.OnGround(Position));
        (startTime, m_keepTime) = (GetTime(), m_statePs.GetFloat("keep_time"));
        m_midPoint = BattleMotion.Apex(m_oldPos, goal, Angle, MinHeight);
        unitObject.LookAt(m_target);
        AttachFx("start_fx_id");
        Recorder.RecordJumpAndAttack(unitObject, goal, m_keepTime, Angle);
        return true;
    }

    protected void Rise(float seconds) =>
        BattleMotion.MoveAlong(unitObject, TweenName, [m_oldPos, m_midPoint], seconds);

    /// <summary>Lands in front of the target's current position.</summary>
    protected void Fall(float seconds)
    {
        if (!m_target.IsNullOrDead() && m_target!.GetFrontGridPosition(1) is { } front)
            m_targetPos = front;
        Tween.StopAll(unitObject, TweenName);
        BattleMotion.MoveAlong(unitObject, TweenName, [m_midPoint, m_targetPos], seconds);
    }

    /// <summary>Puts the unit back on the ground, however the jump ends.</summary>
    public override void End()
    {
        Tween.StopAll(unitObject, TweenName);
        unitObject.SetPosition(GridManagerBase.OnGround(Position));
        base.End();
    }
}
