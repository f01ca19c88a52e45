namespace Movra.Game;

/// <summary>
/// Reduces the damage of each hit on the affected unit by a percentage. When the effect ends, it hits the enemies in
/// front of the unit.
/// </summary>
public sealed class DunJiEffect(JsonTree prop) : DamagePercentDecreaseEffect(prop)
{
    private readonly (int Near, int Far) m_range = GetExtent(prop);

    protected override void OnStop()
    {
        if (m_master.IsAlive() && Behavior.refTarget.IsAlive())
            HitEnemiesInFront();
        base.OnStop();
    }

    private void HitEnemiesInFront()
    {
        var pos = m_master.GetPosition();
        if (m_prop.GetStringList("fx_id_2") is [var fx, ..])
            FxHelper.CreateSceneFx(fx, pos, m_master);
        m_master.FlowText("flow_dunji");
        var search = new FindParam
        {
            attackerPos = pos, refPos = pos, self = m_attacker, attackerCamp = m_source.camp,
            near = m_range.Near, far = m_range.Far, num = m_prop.GetInt("num"), filter = TARGET_FILTER_TYPE.CLOSET,
        };
        foreach (var unit in ObjectSearcher.FindXObjects(search))
        {
            DoEffectDamage(unit, m_prop.GetFloat("depth"), GetDamageType());
            AddEffectsTo(unit);
        }
    }
}
