namespace Movra.Game;

/// <summary>
/// Brings its bearer back "reborn_count" times, unless he is summoned or a captive. The rebirth reads its row.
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
            Listen("reborn", Claim);
    }

    private void Claim(XEvent e)
    {
        // The last of a side can't change sides: the battle is over.
        var isLast = Side.Count < 2;
        if (m_rebornCount < 1 || (isLast && m_prop.GetInt("reborn_change_camp") == 1))
            return;
        m_rebornCount--;
        var death = (DeathInfo)e.ps["death_info"]!;
        (death.isReborn, death.ps) = (true, m_prop);
    }
}
