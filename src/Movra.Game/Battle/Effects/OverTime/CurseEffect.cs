namespace Movra.Game;

/// <summary>
/// Hits its bearer "count" times: for a "percent" of his full health, or without one as the sender's skill does.
/// </summary>
public sealed class CurseEffect(JsonTree prop) : CountedEffect(prop)
{
    protected override void Act()
    {
        if ((m_prop.GetFloat("percent") * Combat.GetMaxHP()).Rounded() is >= 1 and var amount)
            DoDirectDamage(m_master, amount, GetDamageType(), Extra);
        else
            DoEffectDamage(m_master, Depth, GetDamageType(), Extra);
    }
}
