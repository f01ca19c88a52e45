namespace Movra.Game;

/// <summary>Waits briefly before the unit searches for an enemy again.</summary>
public sealed class XAlertWaitState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    private float m_timeOver;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_timeOver = GetTime() + GlobalManager.combatRandom.Range(0.4f, 0.8f);
    }

    public override void OnSmartUpdate()
    {
        if (GetTime() > m_timeOver)
            m_behaviorCtrl.Alert();
    }
}
