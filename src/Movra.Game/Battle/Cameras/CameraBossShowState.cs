namespace Movra.Game;

/// <summary>
/// Plays a timeline that moves the camera around a boss. Calls "cb" at the timeline's end, or at once if the timeline
/// doesn't exist.
/// </summary>
public sealed class CameraBossShowState(string name, CameraController controller) : CameraState(name, controller)
{
    private TimelinePlayer? m_player;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        var boss = cfg.GetSceneObject("boss")!;
        if (m_camTransform.Parent is { } parent)
            (parent.Position, parent.Rotation) = (boss.GetPosition(), boss.GetOrientation());
        m_player = m_camCtrl.Object.CheckAddComponent<TimelinePlayer>();
        (m_player.PlaysOnStart, m_player.IsLoop, m_player.KeepsLastPose) = (false, false, false);
        m_player.Timeline = ResourceManager.Load<Timeline>(cfg.GetString("timelineName"));
        m_player.Stopped += TimelineStop;
        m_player.Bind(0, m_camCtrl.Object);
        Log.Info("bossshow");
        m_player.Play();
    }

    /// <summary>
    /// Releases the timeline here as well as in End, because the next state may pause this one instead of ending it.
    /// </summary>
    public override void Pause()
    {
        Release();
        base.Pause();
    }

    public override void End()
    {
        Release();
        base.End();
    }

    public void TimelineStop(TimelinePlayer player)
    {
        Log.Info("OnTimelineStop");
        state_ps!.GetEventCallback("cb")?.Invoke(XEvent.Empty);
    }

    private void Release()
    {
        if (m_player == null)
            return;
        m_player.Stopped -= TimelineStop;
        m_player.Stop();
        m_player = null;
        m_camTransform.Parent?.ResetLocal();
    }
}
