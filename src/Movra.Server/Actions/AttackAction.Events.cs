namespace Movra.Server;

internal sealed partial class AttackAction
{
    public void activityView() => Reply["data"] = EventCalendar.List(Player);

    public void activityCalendar() => Reply["data"] = EventCalendar.Entries(Player);
}
