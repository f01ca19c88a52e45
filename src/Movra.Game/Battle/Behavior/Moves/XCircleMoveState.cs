namespace Movra.Game;

/// <summary>
/// Moves the unit along "path", a list of points relative to the sender, and then to the sender. At the end, the sender
/// is put back to where it stood at the start.
/// </summary>
public sealed class XCircleMoveState(string name, BehaviorController ctrl) : XPathState(name, ctrl)
{
    private SceneObject? m_sender;
    private Vector3 m_senderPosition;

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

        (m_senderPosition, m_overTime) = (m_sender.GetPosition(), GetTime() + time);
        var points = new Vector3[path.Count / 3 + 1];
        for (var i = 0; i < points.Length - 1; i++)
            points[i] = m_sender.Transform.TransformPoint(
                new Vector3(Grid.GetDirZFactor(m_sender) * path[3 * i], path[3 * i + 1], path[3 * i + 2]));
        points[^1] = m_senderPosition;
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
            m_sender.SetPosition(m_senderPosition);
        base.End();
    }
}
