namespace Movra.Server;

internal sealed class SevenTaskAction : GameAction
{
    private int Flag => Form.Int("flag", 1, 2);

    public void sevenTaskView() => Reply.Merge(SevenDays.View(Player, Flag));

    public void getSevenTask()
    {
        CurrenciesAsItems = true;
        SevenDays.Claim(Player, Flag, Form.Int("date"), Form.Id("id"));
    }

    public void sevenSnap() => SevenDays.BuyOffer(Player, Flag, Form.Int("date"), Form.Id("id"));

    public void openBox() => SevenDays.OpenBox(Player, Flag, Form.Id("index"));
}
