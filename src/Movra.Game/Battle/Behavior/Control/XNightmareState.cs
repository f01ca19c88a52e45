namespace Movra.Game;

/// <summary>Stuns the unit and damages it "count" times. A hit by anyone but the sender wakes it.</summary>
public sealed class XNightmareState(string name, BehaviorController ctrl) : XDizzyState(name, ctrl)
{
    private int m_count;
    private float m_intervalTime;
    private float m_lastTime;

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_count = cfg.GetInt("count");
        m_lastTime = 0;
        m_intervalTime = m_duration / Math.Max(1, m_count);
        m_eventCtrl.SetEventListener("be_damage", m_behaviorCtrl, DoAwake);
    }

    public override void OnSmartUpdate()
    {
        if (m_count > 0 && GetTime() >= m_lastTime)
        {
            m_lastTime = GetTime() + m_intervalTime;
            m_count--;
            DoDamage(unitObject, m_statePs.GetFloat("depth", 1), direct_dmg: -1);
        }

        if (IsRunning)
            base.OnSmartUpdate();
    }

    public override void End()
    {
        m_eventCtrl.RemoveEventListener("be_damage", m_behaviorCtrl, DoAwake);
        base.End();
    }

    private void DoAwake(XEvent e)
    {
        if (!ReferenceEquals(e.ps.GetObject("attacker"), Sender))
            Finish();
    }
}
