namespace Movra.Game;

/// <summary>
/// Takes a share of every enemy's maximum health. The share depends on how often the skill has been used.
/// </summary>
public sealed class MieShiEffect(JsonTree prop) : XObjectEffect(prop)
{
    protected override void OnStart()
    {
        var uses = Combat.GetSkillObject(m_belongSkillID)?.useCount ?? 0;
        var shares = m_prop.GetFloatList("percent");
        var share = shares[Math.Min(uses, shares.Count - 1)];
        m_master.FlowText("flow_mieshi_atk", uses);
        var pos = m_master.GetPosition();
        var all = new FindParam { attackerPos = pos, refPos = pos, attackerCamp = m_source.camp, self = m_master };
        foreach (var enemy in ObjectSearcher.FindXObjects(all))
        {
            DoDirectDamage(enemy, (int)(share * enemy.GetCombatController().GetMaxHP()), GetDamageType());
            enemy.FlowText("flow_mieshi_dmg");
        }
        Stop();
    }
}
