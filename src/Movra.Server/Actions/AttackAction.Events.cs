namespace Movra.Server;

internal sealed partial class AttackAction
{
    public void activityView() => Reply["data"] = EventCalendar.GetRunningEvents(Player);

    public void activityCalendar() => Reply["data"] = EventCalendar.GetEntries(Player);
}
