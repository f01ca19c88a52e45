namespace Movra.Server;

internal sealed partial class UserAction
{
    public void updateCalendarRedTips() =>
        Player.Own.Set(
            "calendar_seen." + Form.Id("id"), Turn.Calendar.Latest(Form.Id("id"))?.Start ?? throw Refusal.Impossible());
}
