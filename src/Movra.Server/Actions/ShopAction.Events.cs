namespace Movra.Server;

internal sealed partial class ShopAction
{
    public void activityStoreView() => Reply.Merge(PeriodEvents.GetStore(Player, Form.Id("activity_id")));

    public void buyActivityStore() =>
        PeriodEvents.Buy(Player, Form.Id("activity_id"), Form.Id("index"), Form.Int("num", 1, 999));
}
