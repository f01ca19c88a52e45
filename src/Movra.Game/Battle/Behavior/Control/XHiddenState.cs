namespace Movra.Game;

/// <summary>Keeps the unit from being targeted for "keep_time" seconds.</summary>
public sealed class XHiddenState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    private float m_overTime;

    public override bool IsTrackable() => false;

    public override bool IsCanUseActivateSkill() => false;

    public override bool IsCanPauseAnimation() => false;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_overTime = GetTime() + cfg.GetFloat("keep_time");
    }

    public override void OnSmartUpdate()
    {
        if (GetTime() > m_overTime)
            Finish();
    }
}
