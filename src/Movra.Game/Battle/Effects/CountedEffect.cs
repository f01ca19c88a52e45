namespace Movra.Game;

/// <summary>Acts "count" times, spread over its "keep_time", and ends with the last.</summary>
public abstract class CountedEffect(JsonTree prop) : TickingEffect(prop)
{
    private int m_count = prop.GetInt("count");

    protected sealed override float Interval => keep_time / m_prop.GetInt("count");

    protected abstract void Act();

    protected virtual void OnCountedOut() => Stop();

    protected sealed override void Tick()
    {
        Act();
        if (--m_count < 1 && state != STATE.STOPPED)
            OnCountedOut();
    }
}
