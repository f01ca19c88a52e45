using Movra.Engine.Navigation;

namespace Movra.Game;

/// <summary>
/// Moves a unit to a position, to another unit or along a random path, by setting the velocity of its body.
/// </summary>
public partial class MoveController : XBattleSmartBehaviour
{
    /// <summary>The speed in units per second if "move_speed" is 100.</summary>
    private const float m_baseSpeed = 8;
    private const float ArrivalSqrDistance = 0.01f;
    private const float WaypointTolerance = 0.1f;
    private const float MaxStraightSqrDistance = 9;
    private const float TurnRate = 30;

    // Random walks are calculated in thousandths of a unit of length.
    private const float WanderScale = 1000;
    private const float WanderSpread = 5000;

    private static readonly int xObjectLayerMask = Layers.GetMask("XObject");

    private MoveMode m_moveMode;
    private SceneObject? m_target;
    private Vector3 m_targetPos;
    private float m_stopSqrDistance;
    private PathRequest? m_request;
    private IReadOnlyList<Vector3>? m_path;
    private int m_pathIndex;
    private BasicObstacleAvoidance? m_basicObstacleAvoidance;
    private Body m_body = null!;

    public enum STATE
    {
        IDLE = 0,
        SEARCHING_PATH = 1,
        MOVING = 2,
        REACH = 3,
        FAIL_NO_ENEMY = 4,
        FAIL_NO_GRID_TO_GO = 5,
        FAIL_NO_PATH = 6,
    }

    public enum MoveMode
    {
        SEEK_ENEMY = 0,
        POSITION = 1,
        PATH = 2,
    }

    public STATE state { get; private set; }

    /// <summary>The unit's speed in units of length per second.</summary>
    public float speed { get; private set; }

    /// <summary>The unit's position before its last teleport.</summary>
    public Vector3? lastTeleportPos { get; private set; }

    private static PlaybackRecorder Recorder => GlobalManager.instance.playbackRecorder;

    private bool IsHero => Object.GetPropController().GetString("type") == "hero";

    public bool IsReachTarget() => state == STATE.REACH;

    /// <param name="speed">In units per second; -1 for the unit's own speed.</param>
    public void SetSpeed(float speed)
    {
        if (speed == -1)
            speed = (Object.FindCombatController()?.GetCombatProps().GetFloat("move_speed", 100) ?? 100) / 100
                * m_baseSpeed;
        if (speed == this.speed)
            return;
        this.speed = speed;
        Recorder.RecordChangeMoveSpeed(Object, speed);
    }

    /// <summary>
    /// Follows a unit until it is at most <paramref name="dist"/> away, or until this unit chooses another opponent.
    /// </summary>
    public bool MoveToTarget(SceneObject go, float dist, float seekTargetQuitDist, float speed, bool pathfinding)
    {
        SetSpeed(speed);
        StartMove(MoveMode.SEEK_ENEMY, go, go.GetPosition(), dist * dist, pathfinding);
        return true;
    }

    public bool MoveToFixedPos(Vector3 pos, float speed, bool pathfinding)
    {
        SetSpeed(speed);
        Recorder.RecordMoveToPos(Object, pos, speed);
        StartMove(MoveMode.POSITION, null, pos, ArrivalSqrDistance, pathfinding);
        return true;
    }

    public void RandomMove(int searchLength, float speed)
    {
        SetSpeed(speed);
        StartMove(MoveMode.PATH, null, Transform.Position, 0, false);
        var random = GlobalManager.combatRandom;
        m_request =
            BeginPathSearch()
                .FindInDirection(Transform.Position, (searchLength + WanderSpread * random.value) / WanderScale,
            MathF.Tau * random.value, OnPathComplete);
    }

    public void StopMove()
    {
        Finish(STATE.IDLE);
        (m_target, m_path, m_request) = (null, null, null);
        GridManager.instance.SetStandPos(Object);
        Recorder.RecordStopMove(Object);
    }

    /// <summary>Puts the unit at another position. A moving unit continues from there.</summary>
    public void Teleport(Vector3 pos, Vector3 positionToFace)
    {
        Jump(pos);
        Object.LookAtGroundPosition(positionToFace);
        Recorder.RecordTeleport(Object, pos, positionToFace);
    }

    public void Teleport(Vector3 pos, SceneObject? unitToFace)
    {
        Jump(pos);
        Object.LookAt(unitToFace);
        Recorder.RecordTeleport(Object, pos, unitToFace);
    }

    /// <summary>
    /// Reports whether the unit can move closer to a target and still keep <paramref name="dist"/> rows away from it.
    /// </summary>
    public FIND_GRID_RESULT CanMoveForward(SceneObject target, int dist) =>
        GridManager.instance.FindEmptyGridToGo(Object, target, dist).result;

    /// <summary>Pauses the unit and stops its body, which would otherwise keep moving.</summary>
    public override void Pause()
    {
        base.Pause();
        if (state == STATE.MOVING)
            m_body.Velocity = Vector3.Zero;
    }

    protected override void OnStart()
    {
        m_body = Object.CheckAddComponent<Body>();
        m_body.IsManual = true;
        m_basicObstacleAvoidance = Object.GetComponent<BasicObstacleAvoidance>();
        var props = Object.GetPropController();
        foreach (var path in (ReadOnlySpan<string>)["n_cp.move_speed", "e_cp.move_speed", "e_cp_p.move_speed"])
            props.SetPropertyChangeEventListener(path, this, SyncSpeed);
        props.SetPropertyChangeEventListener("no_move", this, OnNoMove);
        CombatFreezeManager.instance.SetListener(this, CheckFreeze);
    }

    protected override void OnDestroyed()
    {
        if (!GlobalManager.isQuitting)
            CombatFreezeManager.instance.RemoveListener(this, CheckFreeze);
    }

    protected override void OnRenderFrameUpdate()
    {
        MoveApart();
        if (state != STATE.MOVING)
            return;
        var offset = (m_path?[m_pathIndex] ?? m_targetPos) - Transform.Position;
        // Ignores the height of an enemy in the air, so that the unit stays on the ground.
        MoveAlong(m_moveMode == MoveMode.SEEK_ENEMY && m_path is null ? offset with { Y = 0 } : offset);
        switch (m_moveMode)
        {
            case MoveMode.PATH:
                UpdateWalk();
                break;
            case MoveMode.POSITION:
                PassWaypoint();
                if (IsNear(m_targetPos, m_stopSqrDistance))
                    Finish(STATE.REACH);
                break;
            default:
                UpdateSeek();
                break;
        }
    }

    private void StartMove(MoveMode mode, SceneObject? target, Vector3 pos, float sqrDist, bool pathfinding)
    {
        m_moveMode = mode;
        m_target = target;
        m_targetPos = pos;
        m_stopSqrDistance = sqrDist;
        m_path = null;
        m_request = null;
        state = STATE.MOVING;
        m_basicObstacleAvoidance?.SetTarget(pathfinding && IsHero ? null : target);
        if (pathfinding && (IsHero || Object.GetBehaviorController().behaviorID == BehaviorController.RaiderBehaviorId))
            m_request = BeginPathSearch().Find(Transform.Position, pos, OnPathComplete);
    }

    private PathFinder BeginPathSearch()
    {
        Finish(STATE.SEARCHING_PATH);
        PathFinder.Current.Invalidate();
        return PathFinder.Current;
    }

    private void OnPathComplete(PathRequest result)
    {
        // Ignores the path if the unit is gone or has requested another path since.
        if (this == null || result != m_request)
            return;
        if (result.Points.Count < 2)
            StopMove();
        else
            (m_path, m_pathIndex, state) = (result.Points, 1, STATE.MOVING);
    }

    private void Finish(STATE endState)
    {
        state = endState;
        m_body.Velocity = Vector3.Zero;
    }

    private void Jump(Vector3 pos)
    {
        lastTeleportPos = Transform.Position;
        Transform.Position = pos;
    }

    private void MoveAlong(Vector3 offset)
    {
        var seconds = BattleTimeMgr.instance.deltaTime;
        var length = offset.Length();
        // Never moves past the point, because a fast unit would jump back and forth over it.
        m_body.Velocity = length == 0 ? Vector3.Zero : offset / length * Math.Min(speed, length / seconds);
        m_basicObstacleAvoidance?.UpdateMove(offset, speed);
        var horizontalDirection = MathUtils.Direction(offset with { Y = 0 });
        if (Vector3.Lerp(Transform.Forward, horizontalDirection, Math.Min(1, seconds * TurnRate)) is var facing
            && horizontalDirection != Vector3.Zero && facing != Vector3.Zero)
            Transform.Forward = facing;
    }

    private bool IsNear(Vector3 point, float sqrDist) => Vector3.DistanceSquared(Transform.Position, point) < sqrDist;

    /// <returns>Whether the unit has reached the last waypoint.</returns>
    private bool PassWaypoint()
    {
        if (m_path is null || !IsNear(m_path[m_pathIndex], WaypointTolerance))
            return false;
        if (m_pathIndex == m_path.Count - 1)
            return true;
        m_pathIndex++;
        return false;
    }

    private void UpdateWalk()
    {
        if (m_path is null)
            Finish(STATE.FAIL_NO_PATH);
        else if (PassWaypoint())
            Finish(STATE.REACH);
        else if (PhysicsWorld.Current.SphereCast(
            new Ray(Transform.Position, m_path[m_pathIndex] - Transform.Position), 0.15f, out _, 0.5f,
            xObjectLayerMask))
            StopMove();
    }

    private void UpdateSeek()
    {
        if (m_target == null || m_target.IsDead())
            Finish(STATE.FAIL_NO_ENEMY);
        else
            m_targetPos = m_target.GetPosition();
        // Walks the rest in a straight line if the path has ended near the target. This happens if the target stands on
        // unwalkable ground.
        if (PassWaypoint() && IsNear(m_targetPos, MaxStraightSqrDistance))
            m_path = null;
        if (IsNear(m_targetPos, m_stopSqrDistance) || Object.GetBehaviorController().Opponent != m_target)
            Finish(STATE.REACH);
    }

    private void SyncSpeed(XEvent e) => SetSpeed(-1);

    private void OnNoMove(XEvent e)
    {
        if (Object.GetBehaviorController().isNoMove)
            StopMove();
    }

    private void CheckFreeze(XEvent e) => this.SyncFreeze();
}
