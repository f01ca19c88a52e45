namespace Movra.Server;

internal sealed partial class UserAction
{
    public void updateCalendarRedTips() =>
        Player.ServerData.Set(
            "calendar_seen." + Form.Id("id"), Tx.Calendar.Latest(Form.Id("id"))?.Start
            ?? throw RefusalException.Impossible());
}
