namespace Movra.Game;

/// <summary>
/// Hits random targets of its attack "count" times. Projectiles then return a "percent" of the damage to the sender as
/// health.
/// </summary>
public sealed class WangSheEffect(JsonTree prop) : CountedEffect(prop)
{
    private readonly List<SceneObject> m_targets = prop["targets"] as List<SceneObject> ?? [];
    private readonly Dictionary<SceneObject, int> m_damageList = [];
    private bool m_isFlyingBack;
    private int m_finishCount;

    public override void SmartUpdate()
    {
        if (m_targets.Count == 0)
            Stop();
        else if (!m_isFlyingBack)
            base.SmartUpdate();
    }

    protected override void Act()
    {
        ShowAt("hit_fx_id", BonePosition(), m_attacker);
        var unit = m_targets[GlobalManager.combatRandom.GetRangedInt(0, m_targets.Count - 1)];
        if (!unit.IsAlive())
            return;
        m_damageList[unit] = m_damageList.GetValueOrDefault(unit) + DoEffectDamage(unit, Depth, GetDamageType()).value;
        AddEffectsTo(unit);
    }

    protected override void OnLastAct()
    {
        m_isFlyingBack = true;
        foreach (var unit in m_targets)
            if (!unit.IsAlive()
                || Shoot("complete_fx_id", m_attacker, unit.GetPosition(), m_attacker, _ => ReturnHealth(unit)) == "")
                CheckEnd();
    }

    private void ReturnHealth(SceneObject unit)
    {
        if ((m_prop.GetFloat("percent") * m_damageList.GetValueOrDefault(unit)).Rounded() is > 0 and var amount
            && m_attacker.IsAlive())
        {
            RestoreHealth(m_attacker, amount);
            m_attacker.FlowText("flow_wangshe_heal_hp", amount);
        }
        CheckEnd();
    }

    private void CheckEnd()
    {
        if (++m_finishCount == m_targets.Count)
            Stop();
    }
}
