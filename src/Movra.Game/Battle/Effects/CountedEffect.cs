namespace Movra.Game;

/// <summary>Base of effects that act "count" times, spread evenly over "keep_time", and then end.</summary>
public abstract class CountedEffect(JsonTree prop) : TickingEffect(prop)
{
    private int m_remainingCount = prop.GetInt("count");

    protected sealed override float Interval => keep_time / m_prop.GetInt("count");

    protected abstract void Act();

    protected virtual void OnLastAct() => Stop();

    protected sealed override void Tick()
    {
        Act();
        if (--m_remainingCount < 1 && state != STATE.STOPPED)
            OnLastAct();
    }
}
