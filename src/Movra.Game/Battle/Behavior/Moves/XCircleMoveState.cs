namespace Movra.Game;

/// <summary>
/// Moves the unit along the points "path", which are relative to the sender, and ends at the sender's position.
/// </summary>
public sealed class XCircleMoveState(string name, BehaviorController ctrl) : XPathState(name, ctrl)
{
    private SceneObject? m_sender;
    private Vector3 oldPosition;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        var (path, time) = (cfg.GetFloatList("path"), cfg.GetFloat("keep_time"));
        m_sender = path.Count < 3 || Sender.IsNullOrDead() ? null : Sender;
        if (m_sender == null)
        {
            Finish();
            return;
        }

        (oldPosition, m_overTime) = (m_sender.GetPosition(), GetTime() + time);
        var points = new Vector3[path.Count / 3 + 1];
        for (var i = 0; i < points.Length - 1; i++)
            points[i] = m_sender.Transform.TransformPoint(
                new Vector3(Grid.GetDirZFactor(m_sender) * path[3 * i], path[3 * i + 1], path[3 * i + 2]));
        points[^1] = oldPosition;
        Recorder.RecordCircleMove(unitObject, points, time);
        BattleMotion.MoveAlong(unitObject, CircleController.TweenName, [Position, .. points], time, Easing.OutSine);
    }

    public override void OnLogicFrameUpdate()
    {
        if (GetTime() > m_overTime)
            Finish();
    }

    public override void End()
    {
        Tween.StopAll(unitObject, CircleController.TweenName);
        if (m_sender != null)
            m_sender.SetPosition(oldPosition);
        base.End();
    }
}
