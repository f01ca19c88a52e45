/*
 * Hands the run to the movement controller and watches it until it stops. Start begins the
 * movement, or finishes at once if that fails. Each update lets the base class detect the end,
 * switches between running and jumping, and seeks again when a target unit has left the place
 * where it was last sought.
 */
namespace Movra.Game;

/// <summary>
/// Makes the unit run to "target", which is a point or another unit. The unit stops at "distance" from another unit.
/// </summary>
public sealed class XMoveState(string name, BehaviorController ctrl) : XWalkingState(name, ctrl)
{
    private const float MinJumpDistance = 8;
    private const float MinTimeBetweenJumps = 2;

    private SceneObject? m_target;
    private Vector3 m_targetPos;
    private float m_dist;
    private float m_quitSeekDistance;
    private bool m_isJumping;
    /// <summary>
    /// Not reset by Start, so the pause between jumps also holds across a restart.
    /// </summary>
    private float m_jumpOverTime;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        (m_isJumping, m_target) = (false, null);
        var isMoving = false;
        switch (cfg.GetObject("target"))
        {
            case SceneObject target:
                m_target = target;
                m_dist = cfg.GetFloat("distance");
                m_quitSeekDistance = cfg.GetFloat("quitSeekDistance");
                isMoving = Seek(cfg.GetBool("pathfinding"));
                break;
            case Vector3 pos:
                isMoving = m_movCtrl.MoveToFixedPos(pos, -1, cfg.GetBool("pathfinding"));
                break;
            default:
                GlobalManager.LogError("bad move state paras");
                break;
        }

        if (isMoving)
            PlayWithFootsteps("Run");
        else
            Finish();
    }

    public override void OnSmartUpdate()
    {
        base.OnSmartUpdate();
        // The base call finishes the state once the unit has stopped; after that, no clip or new
        // search may start.
        if (!IsRunning)
            return;
        if (m_isJumping && GetTime() > m_jumpOverTime)
        {
            m_isJumping = false;
            Play("Run");
        }
        else if (!m_isJumping && m_dist >= MinJumpDistance && GetTime() >= m_jumpOverTime + MinTimeBetweenJumps
            && m_animCtrl.HaveState("Jump"))
        {
            (m_isJumping, m_jumpOverTime) = (true, Play("Jump"));
        }

        // Compares squares: a target 1.2 away from its last sought position gives 1.44 and
        // triggers a new search, while 0.9 gives 0.81 and doesn't. A failed search ends the state.
        if (m_movCtrl.state == MoveController.STATE.MOVING && m_target != null && !m_target.IsBeingDestroyed
            && Vector3.DistanceSquared(m_target.GetPosition(), m_targetPos) > 1 && !Seek(UsesPathfinding))
            Finish();
    }

    private bool Seek(bool pathfinding)
    {
        m_targetPos = m_target!.GetPosition();
        return m_movCtrl.MoveToTarget(m_target!, m_dist, m_quitSeekDistance, -1, pathfinding);
    }
}
