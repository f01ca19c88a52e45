namespace Movra.Game;

/// <summary>Acts at its first update and then at intervals, but not while it is paused.</summary>
public abstract class TickingEffect(JsonTree prop) : XObjectEffect(prop)
{
    protected float m_nextTime;

    protected virtual float Interval => m_prop.GetFloat("interval");

    public override void SmartUpdate()
    {
        if (state != STATE.STARTED || GetTime() < m_nextTime)
            return;
        m_nextTime = GetTime() + Interval;
        if (m_master.IsAlive())
            Tick();
        else
            Stop();
    }

    protected abstract void Tick();
}
