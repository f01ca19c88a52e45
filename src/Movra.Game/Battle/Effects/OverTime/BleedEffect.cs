namespace Movra.Game;

/// <summary>
/// Damages the affected unit by "percent" of its maximum health every "interval" seconds, until the effect is removed.
/// </summary>
public sealed class BleedEffect : TickingEffect
{
    private readonly int m_amount;

    public BleedEffect(JsonTree prop) : base(prop)
    {
        m_amount = (prop.GetFloat("percent", 1) * Combat.GetMaxHP()).Rounded();
        m_nextTickTime = GetTime() + Interval;
    }

    protected override void Tick() => DoDirectDamage(m_master, m_amount, GetDamageType());
}
