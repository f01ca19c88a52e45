namespace Movra.Game;

/// <summary>
/// Throws the unit "distance" grid rows in the direction that the sender faces. "range" is the angle of the throw in
/// degrees.
/// </summary>
public sealed class XHitFlyState(string name, BehaviorController ctrl) : XCompatibleState(name, ctrl)
{
    private const string FlightTween = "HitFly";

    private Vector3? m_targetPos;
    private float m_overTime;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_targetPos = null;
        Play("Idle");
        Grid.GetGridXZ(unitObject, out var x, out var z);
        var rows = cfg.GetInt("distance");
        if (Sender == null
            || Grid.GetGridByZDistance(new XGridPos(x, z), rows, Grid.GetDirZFactor(Sender)) is not { } cell)
        {
            Finish();
            return;
        }

        var goal = Grid.ToWorldCoord(cell);
        var time = cfg.GetFloat("keep_time");
        var angle = cfg.GetFloat("range", 30);
        (m_targetPos, m_overTime) = (goal, GetTime() + time);
        BattleMotion.MoveAlong(unitObject, FlightTween, [Position, BattleMotion.Apex(Position, goal, angle), goal],
            time);
        Recorder.RecordHitFly(unitObject, goal, time, angle);
    }

    public override void OnSmartUpdate()
    {
        if (GetTime() < m_overTime)
            return;
        if (FxHelper.TypeOf(m_statePs.GetString("hit_fx_id")) == "scene")
            PlaceFx("hit_fx_id", Position, unitObject);
        else
            AttachFx("hit_fx_id");
        ApplyEffects(unitObject);
        Finish();
    }

    public override void End()
    {
        Tween.StopAll(unitObject, FlightTween);
        if (m_targetPos is { } landing)
            unitObject.SetPosition(landing);
        base.End();
    }
}
