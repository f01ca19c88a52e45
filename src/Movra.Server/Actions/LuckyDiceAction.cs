namespace Movra.Server;

internal sealed class LuckyDiceAction : GameAction
{
    public void luckyDiceView() => Reply.Merge(LuckyDice.View(Player));

    public void luckyDice() => ChangeAndReply(LuckyDice.ThrowDice);

    public void giveUpLuckyDice() => ChangeAndReply(LuckyDice.GiveUp);

    public void getLuckyDiceReward() => ChangeAndReply(LuckyDice.TakePrizes);

    /// <summary>Continues to the next level instead of taking the prizes.</summary>
    public void giveUpReward() => ChangeAndReply(LuckyDice.ContinueToNextLevel);

    public void refreshLuckyDice() => ChangeAndReply(LuckyDice.Refresh);

    private void ChangeAndReply(Action<Player> move)
    {
        move(Player);
        luckyDiceView();
    }
}
