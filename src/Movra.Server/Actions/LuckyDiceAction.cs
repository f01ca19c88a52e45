namespace Movra.Server;

internal sealed class LuckyDiceAction : GameAction
{
    public void luckyDiceView() => Reply.Merge(LuckyDice.View(Player));

    public void luckyDice() => Do(LuckyDice.Throw);

    public void giveUpLuckyDice() => Do(LuckyDice.GiveUp);

    public void getLuckyDiceReward() => Do(LuckyDice.Take);

    public void giveUpReward() => Do(LuckyDice.GoOn);

    public void refreshLuckyDice() => Do(LuckyDice.Refresh);

    private void Do(Action<Player> move)
    {
        move(Player);
        luckyDiceView();
    }
}
