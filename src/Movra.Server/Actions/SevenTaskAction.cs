namespace Movra.Server;

internal sealed class SevenTaskAction : GameAction
{
    private int Week => Form.Int("flag", 1, 2);

    public void sevenTaskView() => Reply.Merge(SevenDays.View(Player, Week));

    public void getSevenTask()
    {
        ListsCurrenciesAsItems = true;
        SevenDays.Claim(Player, Week, Form.Int("date"), Form.Id("id"));
    }

    public void sevenSnap() => SevenDays.BuyOffer(Player, Week, Form.Int("date"), Form.Id("id"));

    public void openBox() => SevenDays.OpenBox(Player, Week, Form.Id("index"));
}
