namespace Movra.Game;

/// <summary>Makes the unit stagger once.</summary>
public sealed class XLeanBackState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    private float m_timeOver;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_timeOver = Play("Damage");
    }

    public override void OnSmartUpdate()
    {
        if (GetTime() > m_timeOver)
            Finish();
    }
}
