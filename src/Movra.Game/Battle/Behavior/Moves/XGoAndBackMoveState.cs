namespace Movra.Game;

/// <summary>
/// Moves the unit from the sender's position to "area_center" in "go_time" seconds. If there are targets, it goes to
/// the first target's row in the same column instead. It then waits there for "delay_time" plus "back_time" seconds.
/// </summary>
public sealed class XGoAndBackMoveState(string name, BehaviorController ctrl) : XPathState(name, ctrl)
{
    private MoveState m_moveState;

    private enum MoveState
    {
        Go = 1,

        /// <summary>Waits for "delay_time".</summary>
        Attack = 2,

        /// <summary>Waits for "back_time".</summary>
        Back = 3,
    }

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        if (Sender == null || cfg.GetObject("area_center") is not Vector3 goal)
        {
            GlobalManager.LogError(
                $"{name} needs a \"sender\" and an \"area_center\" in the row {cfg.GetString("id")}");
            Finish();
            return;
        }

        if (Targets is [var first, ..] && first != null)
        {
            Grid.GetGridXZ(goal, out var column, out _);
            Grid.GetGridXZ(first, out _, out var row);
            goal = Grid.GetGridCenter(column, row);
        }

        Vector3[] path = [Sender.GetPosition(), goal];
        var time = cfg.GetFloat("go_time");
        unitObject.LookAtGroundPosition(goal);
        Recorder.RecordForwardChange(unitObject, unitObject.Transform.Forward);
        Recorder.RecordLineMove(unitObject, path, time, Easing.InQuart, 0);
        PlaceFx("hit_fx_id", goal, Sender);
        BattleMotion.MoveAlong(unitObject, "GoAndBack_Go", path, time);
        (m_moveState, m_overTime) = (MoveState.Go, GetTime() + time);
    }

    public override void OnLogicFrameUpdate()
    {
        if (GetTime() <= m_overTime)
            return;
        if (m_moveState == MoveState.Back)
            Finish();
        else
            m_overTime = GetTime() + m_statePs.GetFloat(m_moveState++ == MoveState.Go ? "delay_time" : "back_time");
    }
}
