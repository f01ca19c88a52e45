namespace Movra.Game;

/// <summary>
/// Base of effects that act at their first update and then at intervals, except while they are paused.
/// </summary>
public abstract class TickingEffect(JsonTree prop) : XObjectEffect(prop)
{
    protected float m_nextTickTime;

    protected virtual float Interval => m_prop.GetFloat("interval");

    public override void SmartUpdate()
    {
        if (state != STATE.STARTED || GetTime() < m_nextTickTime)
            return;
        m_nextTickTime = GetTime() + Interval;
        if (m_master.IsAlive())
            Tick();
        else
            Stop();
    }

    protected abstract void Tick();
}
