namespace Movra.Game;

/// <summary>Freezes the unit in its current pose for "keep_time" seconds, even in the middle of an attack.</summary>
public sealed class XFrozenState(string name, BehaviorController ctrl) : XCompatibleState(name, ctrl)
{
    private float m_overTime;
    private string m_fx_uid = "";

    public override CastPolicy CastingPolicy => CastPolicy.Paused;

    public override bool IsCanPauseAnimation() => false;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_fx_uid = m_avatarCtrl.AddFX(Sender, cfg.GetString("fx_id"));
        m_avatarCtrl.GetFx(m_fx_uid)?.keep_time = 0;
        m_animCtrl.PauseCurrentAnimation();
        m_skillAnimCtrl?.PauseCurrentAnimation();
        var duration = cfg.GetFloat("keep_time", 3);
        m_overTime = GetTime() + duration;
        Recorder.RecordFrozen(unitObject, duration);
    }

    public override void OnSmartUpdate()
    {
        if (GetTime() > m_overTime)
            FinishOnlyThis();
    }

    public override void End()
    {
        m_avatarCtrl.RemoveFX(m_fx_uid);
        m_animCtrl.ResumeCurrentAnimation();
        m_skillAnimCtrl?.ResumeCurrentAnimation();
        base.End();
    }
}
