namespace Movra.Game;

/// <summary>
/// Base of jumps to a cell next to the first of "targets". The unit rises and falls in straight lines and takes
/// "keep_time" seconds for both together.
/// </summary>
public abstract class XJumpState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    protected const string TweenName = "JumpAndAttack";

    private const float JumpAngle = 50;
    private const float MinHeight = 2.5f;

    protected SceneObject? m_target;
    protected Vector3 m_oldPos;
    protected Vector3 m_targetPos;
    protected float m_duration;

    private float startTime;
    private Vector3 m_midPoint;

    protected float Elapsed => GetTime() - startTime;

    /// <summary>
    /// Prepares the jump and turns the unit to its target. If there is no cell to land on, ends the state and returns
    /// false.
    /// </summary>
    protected bool TryTakeOff(Vector3? landing)
    {
        if (landing is not { } goal)
        {
            Finish();
            return false;
        }

        (m_target, m_targetPos, m_oldPos) = (FirstTarget, goal, GridManagerBase.SnapToGround(Position));
        (startTime, m_duration) = (GetTime(), m_statePs.GetFloat("keep_time"));
        m_midPoint = BattleMotion.Apex(m_oldPos, goal, JumpAngle, MinHeight);
        unitObject.LookAt(m_target);
        AttachFx("start_fx_id");
        Recorder.RecordJumpAndAttack(unitObject, goal, m_duration, JumpAngle);
        return true;
    }

    protected void Rise(float seconds) =>
        BattleMotion.MoveAlong(unitObject, TweenName, [m_oldPos, m_midPoint], seconds);

    /// <summary>
    /// Moves the unit down to the cell in front of the target, which may have moved since the jump began.
    /// </summary>
    protected void Fall(float seconds)
    {
        if (!m_target.IsNullOrDead() && m_target!.GetFrontGridPosition(1) is { } front)
            m_targetPos = front;
        Tween.StopAll(unitObject, TweenName);
        BattleMotion.MoveAlong(unitObject, TweenName, [m_midPoint, m_targetPos], seconds);
    }

    /// <summary>Puts the unit back on the ground, even if the jump was interrupted.</summary>
    public override void End()
    {
        Tween.StopAll(unitObject, TweenName);
        unitObject.SetPosition(GridManagerBase.SnapToGround(Position));
        base.End();
    }
}
