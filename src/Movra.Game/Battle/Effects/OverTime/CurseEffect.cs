namespace Movra.Game;

/// <summary>
/// Hits the affected unit "count" times, each time for "percent" of its maximum health. Without a "percent", each hit
/// deals the normal damage of the caster's skill.
/// </summary>
public sealed class CurseEffect(JsonTree prop) : CountedEffect(prop)
{
    protected override void Act()
    {
        if ((m_prop.GetFloat("percent") * Combat.GetMaxHP()).Rounded() is >= 1 and var amount)
            DoDirectDamage(m_master, amount, GetDamageType(), ExtraDamage);
        else
            DoEffectDamage(m_master, Depth, GetDamageType(), ExtraDamage);
    }
}
