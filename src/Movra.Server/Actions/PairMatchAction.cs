namespace Movra.Server;

internal sealed class PairMatchAction : GameAction
{
    public void view() => Reply.Merge(PairMatch.View(Player));

    public void selectChallenger() => ChangeAndReply(() => PairMatch.Select(Player, Form.Id("targetObj")));

    public void start() => ChangeAndReply(() => PairMatch.Start(Player));

    public void reset() => ChangeAndReply(() => PairMatch.Reset(Player));

    public void openCard() => ChangeAndReply(() =>
    {
        var (card, isPair) = PairMatch.OpenCard(Player, Form.Int("index"));
        (Reply["curCardId"], Reply["isPair"]) = ($"{card}", isPair ? 1 : 0);
    });

    private void ChangeAndReply(Action move)
    {
        move();
        view();
    }
}
