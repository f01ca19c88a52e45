namespace Movra.Game;

/// <summary>
/// Heals the affected unit "count" times by the effect's value plus "heal_val". If both are 0, the amount depends on
/// the caster's attack value.
/// </summary>
public sealed class HealEffect(JsonTree prop) : CountedEffect(prop)
{
    protected override void Act() => DoEffectHeal(m_master, Depth, GetIntInContext("heal_val", 0) + Value.Rounded());
}
