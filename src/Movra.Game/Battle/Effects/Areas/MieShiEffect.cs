namespace Movra.Game;

/// <summary>
/// Damages each of the caster's enemies by a percentage of that enemy's maximum health. The percentage depends on how
/// often the affected unit has used the skill.
/// </summary>
public sealed class MieShiEffect(JsonTree prop) : XObjectEffect(prop)
{
    protected override void OnStart()
    {
        var useCount = Combat.GetSkillObject(m_belongSkillID)?.useCount ?? 0;
        var percentages = m_prop.GetFloatList("percent");
        var percentage = percentages[Math.Min(useCount, percentages.Count - 1)];
        m_master.FlowText("flow_mieshi_atk", useCount);
        var pos = m_master.GetPosition();
        var search = new FindParam { attackerPos = pos, refPos = pos, attackerCamp = m_source.camp, self = m_master };
        foreach (var enemy in ObjectSearcher.FindXObjects(search))
        {
            DoDirectDamage(enemy, (int)(percentage * enemy.GetCombatController().GetMaxHP()), GetDamageType());
            enemy.FlowText("flow_mieshi_dmg");
        }
        Stop();
    }
}
