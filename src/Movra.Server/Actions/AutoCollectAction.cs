namespace Movra.Server;

/// <summary>Controls auto gathering. Every reply contains the feature's whole state.</summary>
internal sealed class AutoCollectAction : GameAction
{
    private const int TimeItemType = 429;

    public void view() => ChangeAndReply(static _ => { });

    /// <summary>Turns auto gathering off and deletes its settings.</summary>
    public void clean() => ChangeAndReply(static gathering => gathering.Clear());

    public void start() => ChangeAndReply(static gathering => gathering.SetRunning(isRunning: true));

    public void stop() => ChangeAndReply(static gathering => gathering.SetRunning(isRunning: false));

    /// <summary>Chooses which resource a march gathers.</summary>
    public void setMarch() => ChangeAndReply(gathering => gathering.ChooseResource(Form.Int("id"), Form.Int("res_id")));

    public void setSoldiersGrade() =>
        ChangeAndReply(gathering => gathering.SetAllowedGrades(ActionForm.ParseCounts(Form.Tree("form_json"))));

    public void useItem() => ChangeAndReply(gathering =>
    {
        var item = Form.Id("itemId");
        var rules = Tables["kelda_rule"];
        if (Tables["item"][item].Int("type") != TimeItemType
            || Player.FinishedLevel(Player.CastleSlot) < rules.Int("ac_unlock")
            || Player.Data.Int("user_info.vip_lv") < rules.Int("ac_unlock_vip"))
            throw RefusalException.Impossible();
        Player.UseOrBuy(item, 1);
        gathering.AddTime(Tables["item"][item].Long("item_time"));
    });

    private void ChangeAndReply(Action<AutoGathering> change)
    {
        var gathering = new AutoGathering(Player);
        change(gathering);
        gathering.FillReply(Reply);
    }
}
