namespace Movra.Game;

/// <summary>Shakes the camera for "keep_time" seconds and then resumes the previous state.</summary>
public sealed class CameraShakeState(string name, CameraController controller) : CameraState(name, controller)
{
    private Tween? m_shake;
    private double m_overTime;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        var seconds = cfg.GetFloat("keep_time", 1);
        m_overTime = Time.Now + seconds;
        m_shake = Tween.Shake(m_camCtrl.Object, cfg.GetFloatList("intensity") switch
        {
            [var y] => new Vector3(0, y, 0),
            [var x, var y, var z] => new Vector3(x, y, z),
            _ => Vector3.Zero,
        }, seconds);
    }

    /// <summary>Stops the shake, which would otherwise go on moving the camera in the next state.</summary>
    public override void Pause()
    {
        m_shake?.Stop();
        base.Pause();
    }

    public override void OnLateRenderFrameUpdate()
    {
        if (Time.Now > m_overTime)
            m_camCtrl.ResumeLastState();
    }
}
