namespace Movra.Game;

/// <summary>
/// Shoots projectiles at nearby enemies of the affected unit every "interval" seconds, until the effect is removed.
/// </summary>
public sealed class HuZhuEffect(JsonTree prop) : TickingEffect(prop)
{
    private readonly (int, int) m_range = GetExtent(prop);

    protected override void Tick()
    {
        foreach (var unit in FindInRect(TARGET_CAMP.ENEMY, BonePosition(), m_range, m_prop.GetInt("num")))
            Shoot(
                "hit_fx_id", m_attacker, m_attacker != null ? null : BonePosition(), unit,
                _ => DoEffectDamage(unit, Depth, GetDamageType()));
    }
}
