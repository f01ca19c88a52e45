namespace Movra.Game;

/// <summary>Heals "count" times: by its value, or without one by "depth" times the sender's attack.</summary>
public sealed class HealEffect(JsonTree prop) : CountedEffect(prop)
{
    protected override void Act() => DoEffectHeal(m_master, Depth, GetIntInContext("heal_val", 0) + Value.Rounded());
}
