namespace Movra.Game;

/// <summary>
/// Takes "percent" of the affected unit's maximum health once every "interval". The effect has no time limit.
/// </summary>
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
