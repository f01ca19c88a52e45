namespace Movra.Server;

/// <summary>Auto gathering. Every reply tells all of it.</summary>
internal sealed class AutoCollectAction : GameAction
{
    private const int TimeItem = 429;

    public void view() => Answer(static _ => { });

    public void clean() => Answer(static service => service.Clear());

    public void start() => Answer(static service => service.Switch(runs: true));

    public void stop() => Answer(static service => service.Switch(runs: false));

    public void setMarch() => Answer(service => service.Choose(Form.Int("id"), Form.Int("res_id")));

    public void setSoldiersGrade() => Answer(service => service.Allow(ActionForm.Counts(Form.Tree("form_json"))));

    public void useItem() => Answer(service =>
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

    private void Answer(Action<AutoGathering> change)
    {
        var service = new AutoGathering(Player);
        change(service);
        service.Show(Reply);
    }
}
