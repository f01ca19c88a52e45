namespace Movra.Server;

/// <summary>Handles the requests of two event games, the dice park and the jigsaw.</summary>
internal sealed partial class ActivityAction : GameAction
{
    public void diceParkView() => Reply.Merge(DicePark.View(Player));

    /// <summary>Throws the dice once (type 1) or ten times (type 2), and moves the player along the board.</summary>
    public void diceWalk()
    {
        ListsCurrenciesAsItems = true;
        Reply["dice_list"] = DicePark.ThrowDice(Player, Form.Int("type", 1, 2) == 1 ? 1 : 10);
        Reply["dice"] = DicePark.View(Player);
    }

    /// <summary>Opens the chest for a number of completed laps.</summary>
    public void diceReward()
    {
        ListsCurrenciesAsItems = true;
        DicePark.OpenChest(Player, Form.Int("id"));
        Reply["dice"] = DicePark.View(Player);
    }

    public void puzzleUnlock() => Reply.Merge(Jigsaw.Unlock(Player, Form.Id("id")));

    public void puzzlePlay() => Reply.Merge(Jigsaw.Play(Player, Form.Id("id")));

    public void puzzleVerify()
    {
        ListsCurrenciesAsItems = true;
        Reply.Merge(Jigsaw.Verify(Player, Form.Id("id"), Form.Text("list")));
    }
}
