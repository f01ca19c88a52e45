namespace Movra.Game;

/// <summary>
/// Revives the affected unit up to "reborn_count" times, unless it is summoned or a captive. <see cref="XRebornState"/>
/// reads the details from the effect's parameters.
/// </summary>
public sealed class RebornEffect(JsonTree prop) : XObjectEffect(prop)
{
    private int m_remainingRevivals = prop.GetInt("reborn_count");

    public override void SmartUpdate()
    {
        base.SmartUpdate();
        if (m_remainingRevivals < 1)
            Stop();
    }

    protected override void OnStart()
    {
        if (!m_master.IsSummonMonster() && !m_master.IsCaptive())
            Listen("reborn", OnReborn);
    }

    private void OnReborn(XEvent e)
    {
        // Doesn't let the last unit of a side revive on the other side, because its death ends the battle.
        var isLastOfSide = Team.Count < 2;
        if (m_remainingRevivals < 1 || (isLastOfSide && m_prop.GetInt("reborn_change_camp") == 1))
            return;
        m_remainingRevivals--;
        var death = (DeathInfo)e.ps["death_info"]!;
        (death.isReborn, death.ps) = (true, m_prop);
    }
}
