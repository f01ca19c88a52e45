namespace Movra.Server;

internal sealed class PairMatchAction : GameAction
{
    public void view() => Reply.Merge(PairMatch.View(Player));

    public void selectChallenger() => Do(() => PairMatch.Select(Player, Form.Id("targetObj")));

    public void start() => Do(() => PairMatch.Start(Player));

    public void reset() => Do(() => PairMatch.Reset(Player));

    public void openCard() => Do(() =>
    {
        var (card, isPair) = PairMatch.Open(Player, Form.Int("index"));
        (Reply["curCardId"], Reply["isPair"]) = ($"{card}", isPair ? 1 : 0);
    });

    private void Do(Action move)
    {
        move();
        view();
    }
}
