namespace Movra.Game;

/// <summary>Takes a "percent" of its bearer's full health after each "interval". Time doesn't end it.</summary>
public sealed class BleedEffect : TickingEffect
{
    private readonly int m_amount;

    public BleedEffect(JsonTree prop) : base(prop)
    {
        m_amount = (prop.GetFloat("percent", 1) * Combat.GetMaxHP()).Rounded();
        m_nextTime = GetTime() + Interval;
    }

    protected override void Tick() => DoDirectDamage(m_master, m_amount, GetDamageType());
}
