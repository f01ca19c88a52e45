namespace Movra.Game;

/// <summary>
/// Pushes the unit "distance" grid rows in the direction that the sender faces, or backwards if there is no sender.
/// </summary>
public sealed class XHitBackState(string name, BehaviorController ctrl) : XCompatibleState(name, ctrl)
{
    private float m_backOverTime;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        Play("Idle");
        m_backOverTime = float.MinValue;
        var (rows, time) = (cfg.GetInt("distance"), cfg.GetFloat("keep_time"));
        var isFromBehind = Sender != null && Vector3.Dot(Sender.Transform.Forward, unitObject.Transform.Forward) >= 0;
        if ((isFromBehind
            ? unitObject.GetFrontGridPosition(rows)
            : unitObject.GetRearGridPosition(rows)) is not { } goal)
            return;
        BattleMotion.MoveTo(unitObject, "HitBack", goal, time, Easing.OutExpo);
        m_backOverTime = GetTime() + time;
        Recorder.RecordHitBack(unitObject, goal, time);
    }

    public override void OnSmartUpdate()
    {
        if (GetTime() > m_backOverTime)
            FinishOnlyThis();
    }
}
