namespace Movra.Server;

/// <summary>Controls auto gathering. Every reply contains the feature's whole state.</summary>
internal sealed class AutoCollectAction : GameAction
{
    private const int TimeItem = 429;

    public void view() => ChangeAndReply(static _ => { });

    public void clean() => ChangeAndReply(static service => service.Clear());

    public void start() => ChangeAndReply(static service => service.SetRunning(isRunning: true));

    public void stop() => ChangeAndReply(static service => service.SetRunning(isRunning: false));

    public void setMarch() => ChangeAndReply(service => service.ChooseResource(Form.Int("id"), Form.Int("res_id")));

    public void setSoldiersGrade() =>
        ChangeAndReply(service => service.SetAllowedGrades(ActionForm.ParseCounts(Form.Tree("form_json"))));

    public void useItem() => ChangeAndReply(service =>
    {
        var item = Form.Id("itemId");
        var rules = Tables["kelda_rule"];
        if (Tables["item"][item].Int("type") != TimeItem
            || Player.FinishedLevel(Player.CastleSlot) < rules.Int("ac_unlock")
            || Player.Data.Int("user_info.vip_lv") < rules.Int("ac_unlock_vip"))
            throw RefusalException.Impossible();
        Player.UseOrBuy(item, 1);
        service.AddTime(Tables["item"][item].Long("item_time"));
    });

    private void ChangeAndReply(Action<AutoGathering> change)
    {
        var service = new AutoGathering(Player);
        change(service);
        service.FillReply(Reply);
    }
}
