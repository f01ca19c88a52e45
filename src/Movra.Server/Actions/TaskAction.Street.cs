namespace Movra.Server;

internal sealed partial class TaskAction
{
    public void getEventReward()
    {
        Reply["EXP_L"] = new Family(Player).Choose(Form.Id("event_id"), Form.Id("choice_id")).Int("lord_exp");
        Player.CountDeed(Deed.StreetEvent);
        ListsCurrenciesAsItems = true;
    }
}
