namespace Movra.Game;

/// <summary>
/// May summon another unit beside the affected unit when it evades a hit, which the event "dmg_miss" reports. The
/// skill's row sets which unit, how many at a time and how often. Nothing fires this event, because hits never miss.
/// </summary>
public sealed class QiShiErBianEffect(JsonTree prop) : XObjectEffect(prop)
{
    private int m_summonCount;
    private float m_nextSummonTime;

    protected override void OnStart() => Listen("dmg_miss", _ =>
    {
        if (m_summonCount >= m_skillProp.GetInt("summon_count", 1) || GetTime() < m_nextSummonTime
            || Value < GlobalManager.combatRandom.value || !m_master.IsAlive())
            return;
        var grid = GridManager.instance;
        var pos = grid.GetGridCenter(grid.FindEmptyGridNearby(m_master));
        m_summonCount++;
        m_nextSummonTime = GetTime() + m_skillProp.GetFloat("cd");
        ShowFxOnUnit("start_fx_id", m_master);
        if (AttackController.Summon(m_master, m_skillProp, pos) is { } summoned)
            summoned.GetEventController().SetEventListener("die", summoned.FindPropController(), _ => m_summonCount--);
    });
}
