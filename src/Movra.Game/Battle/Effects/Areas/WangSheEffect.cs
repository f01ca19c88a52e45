/*
 * Works in two phases. First, each tick of CountedEffect hits one random target and adds the
 * damage to m_damageByUnit. After the last tick, OnLastAct shoots a projectile from each living
 * target to the caster, and ReturnHealth heals on arrival. The effect stops when
 * m_finishedProjectiles reaches the number of targets.
 */
namespace Movra.Game;

/// <summary>
/// Hits a random target of the attack, "count" times. Then a projectile from each surviving target heals the caster by
/// "percent" of the damage that the target took.
/// </summary>
public sealed class WangSheEffect(JsonTree prop) : CountedEffect(prop)
{
    private readonly List<SceneObject> m_targets = prop["targets"] as List<SceneObject> ?? [];
    private readonly Dictionary<SceneObject, int> m_damageByUnit = [];
    private bool m_isFlyingBack;
    private int m_finishedProjectiles;

    public override void SmartUpdate()
    {
        if (m_targets.Count == 0)
            Stop();
        else if (!m_isFlyingBack)
            base.SmartUpdate();
    }

    protected override void Act()
    {
        ShowFxAt("hit_fx_id", BonePosition(), m_attacker);
        // A dead target still uses up one of the "count" hits, because no other is drawn.
        var unit = m_targets[GlobalManager.combatRandom.GetRangedInt(0, m_targets.Count - 1)];
        if (!unit.IsAlive())
            return;
        m_damageByUnit[unit] =
            m_damageByUnit.GetValueOrDefault(unit) + DoEffectDamage(unit, Depth, GetDamageType()).value;
        AddEffectsTo(unit);
    }

    protected override void OnLastAct()
    {
        // Stops further ticks while the effect stays active for the projectiles.
        m_isFlyingBack = true;
        // Dead targets and projectiles that couldn't be created count as done at once. Otherwise
        // the effect would wait for them forever.
        foreach (var unit in m_targets)
            if (!unit.IsAlive()
                || Shoot("complete_fx_id", m_attacker, unit.GetPosition(), m_attacker, _ => ReturnHealth(unit)) == "")
                OnProjectileDone();
    }

    private void ReturnHealth(SceneObject unit)
    {
        // With "percent" 0.5, 120 damage heals 60. A target that was never hit heals nothing, but
        // its projectile still counts.
        if ((m_prop.GetFloat("percent") * m_damageByUnit.GetValueOrDefault(unit)).Rounded() is > 0 and var amount
            && m_attacker.IsAlive())
        {
            RestoreHealth(m_attacker, amount);
            m_attacker.FlowText("flow_wangshe_heal_hp", amount);
        }
        OnProjectileDone();
    }

    private void OnProjectileDone()
    {
        if (++m_finishedProjectiles == m_targets.Count)
            Stop();
    }
}
