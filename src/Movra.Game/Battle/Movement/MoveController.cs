using Movra.Engine.Navigation;

namespace Movra.Game;

/// <summary>Moves a unit to a place, after another unit or along a random way, by the velocity of its body.</summary>
public partial class MoveController : XBattleSmartBehaviour
{
    /// <summary>Units a second at a "move_speed" of 100.</summary>
    private const float m_baseSpeed = 8;
    private const float AtPlace = 0.01f;
    private const float AtWaypoint = 0.1f;
    private const float AtHand = 9;
    private const float TurnRate = 30;

    // Random walks are asked for in thousandths of a unit.
    private const float PathCost = 1000;
    private const float WanderSpread = 5000;

    private static readonly int xObjectLayerMask = Layers.Mask("XObject");

    private MoveMode m_moveMode;
    private SceneObject? m_target;
    private Vector3 m_targetPos;
    private float m_sqrDist;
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

    /// <summary>Units a second.</summary>
    public float speed { get; private set; }

    /// <summary>Where the unit stood before its last teleport.</summary>
    public Vector3? lastTeleportPos { get; private set; }

    private static PlaybackRecorder Recorder => GlobalManager.instance.playbackRecorder;

    private bool IsHero => Object.GetPropController().GetString("type") == "hero";

    public bool IsReachTarget() => state == STATE.REACH;

    /// <param name="speed">-1 for the unit's own.</param>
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

    /// <summary>Follows a unit until it is within a distance, or the behaviour goes for another one.</summary>
    public bool MoveToTarget(SceneObject go, float dist, float seekTargetQuitDist, float speed, bool pathfinding)
    {
        SetSpeed(speed);
        Begin(MoveMode.SEEK_ENEMY, go, go.GetPosition(), dist * dist, pathfinding);
        return true;
    }

    public bool MoveToFixedPos(Vector3 pos, float speed, bool pathfinding)
    {
        SetSpeed(speed);
        Recorder.RecordMoveToPos(Object, pos, speed);
        Begin(MoveMode.POSITION, null, pos, AtPlace, pathfinding);
        return true;
    }

    public void RandomMove(int searchLength, float speed)
    {
        SetSpeed(speed);
        Begin(MoveMode.PATH, null, Transform.Position, 0, false);
        var dice = GlobalManager.combatRandom;
        m_request = Search().Wander(Transform.Position, (searchLength + WanderSpread * dice.value) / PathCost,
            MathF.Tau * dice.value, OnPathComplete);
    }

    public void StopMove()
    {
        Finish(STATE.IDLE);
        (m_target, m_path, m_request) = (null, null, null);
        GridManager.instance.SetStandPos(Object);
        Recorder.RecordStopMove(Object);
    }

    /// <summary>A move that is under way goes on from the new place.</summary>
    public void Teleport(Vector3 pos, Vector3 Locktarget)
    {
        Jump(pos);
        Object.LookAtGroundPosition(Locktarget);
        Recorder.RecordTeleport(Object, pos, Locktarget);
    }

    public void Teleport(Vector3 pos, SceneObject? LocktargetGo)
    {
        Jump(pos);
        Object.LookAt(LocktargetGo);
        Recorder.RecordTeleport(Object, pos, LocktargetGo);
    }

    public FIND_GRID_RESULT CanMoveForward(SceneObject target, int dist) =>
        GridManager.instance.FindEmptyGridToGo(Object, target, dist).result;

    /// <summary>The body would glide on by itself.</summary>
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
        MakeRoom();
        if (state != STATE.MOVING)
            return;
        var way = (m_path?[m_pathIndex] ?? m_targetPos) - Transform.Position;
        // Who hunts one in the air stays on the ground.
        Drive(m_moveMode == MoveMode.SEEK_ENEMY && m_path is null ? way with { Y = 0 } : way);
        switch (m_moveMode)
        {
            case MoveMode.PATH:
                CheckWalk();
                break;
            case MoveMode.POSITION:
                PassWaypoint();
                if (IsNear(m_targetPos, m_sqrDist))
                    Finish(STATE.REACH);
                break;
            default:
                CheckSeek();
                break;
        }
    }

    private void Begin(MoveMode mode, SceneObject? target, Vector3 pos, float sqrDist, bool pathfinding)
    {
        m_moveMode = mode;
        m_target = target;
        m_targetPos = pos;
        m_sqrDist = sqrDist;
        m_path = null;
        m_request = null;
        state = STATE.MOVING;
        m_basicObstacleAvoidance?.SetTarget(pathfinding && IsHero ? null : target);
        if (pathfinding && (IsHero || Object.GetBehaviorController().behaviorID == BehaviorController.Raider))
            m_request = Search().Find(Transform.Position, pos, OnPathComplete);
    }

    private PathFinder Search()
    {
        Finish(STATE.SEARCHING_PATH);
        PathFinder.Current.Scan();
        return PathFinder.Current;
    }

    private void OnPathComplete(PathRequest answer)
    {
        // A later order has overtaken it.
        if (this == null || answer != m_request)
            return;
        if (answer.Points.Count < 2)
            StopMove();
        else
            (m_path, m_pathIndex, state) = (answer.Points, 1, STATE.MOVING);
    }

    private void Finish(STATE how)
    {
        state = how;
        m_body.Velocity = Vector3.Zero;
    }

    private void Jump(Vector3 pos)
    {
        lastTeleportPos = Transform.Position;
        Transform.Position = pos;
    }

    private void Drive(Vector3 way)
    {
        var seconds = BattleTimeMgr.instance.deltaTime;
        var length = way.Length();
        // Never beyond the point: a fast unit would jump to and fro over it.
        m_body.Velocity = length == 0 ? Vector3.Zero : way / length * Math.Min(speed, length / seconds);
        m_basicObstacleAvoidance?.UpdateMove(way, speed);
        var level = MathUtils.Direction(way with { Y = 0 });
        if (Vector3.Lerp(Transform.Forward, level, Math.Min(1, seconds * TurnRate)) is var facing
            && level != Vector3.Zero && facing != Vector3.Zero)
            Transform.Forward = facing;
    }

    private bool IsNear(Vector3 point, float sqrDist) => Vector3.DistanceSquared(Transform.Position, point) < sqrDist;

    /// <returns>True at the last one.</returns>
    private bool PassWaypoint()
    {
        if (m_path is null || !IsNear(m_path[m_pathIndex], AtWaypoint))
            return false;
        if (m_pathIndex == m_path.Count - 1)
            return true;
        m_pathIndex++;
        return false;
    }

    private void CheckWalk()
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

    private void CheckSeek()
    {
        if (m_target == null || m_target.IsDead())
            Finish(STATE.FAIL_NO_ENEMY);
        else
            m_targetPos = m_target.GetPosition();
        // A path ends beside what can't be walked on; the last steps are straight.
        if (PassWaypoint() && IsNear(m_targetPos, AtHand))
            m_path = null;
        if (IsNear(m_targetPos, m_sqrDist) || Object.GetBehaviorController().Opponent != m_target)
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
