namespace Movra.Game;

/// <summary>
/// Revives the affected unit up to "reborn_count" times, unless it is summoned or a captive. <see cref="XRebornState"/>
/// reads the details from the effect's row.
/// </summary>
public sealed class RebornEffect(JsonTree prop) : XObjectEffect(prop)
{
    private int m_rebornCount = prop.GetInt("reborn_count");

    public override void SmartUpdate()
    {
        base.SmartUpdate();
        if (m_rebornCount < 1)
            Stop();
    }

    protected override void OnStart()
    {
        if (!m_master.IsSummonMonster() && !m_master.IsCaptive())
            Listen("reborn", OnReborn);
    }

    private void OnReborn(XEvent e)
    {
        // The last unit of a side can't change sides, because its death ends the battle.
        var isLast = Side.Count < 2;
        if (m_rebornCount < 1 || (isLast && m_prop.GetInt("reborn_change_camp") == 1))
            return;
        m_rebornCount--;
        var death = (DeathInfo)e.ps["death_info"]!;
        (death.isReborn, death.ps) = (true, m_prop);
    }
}
