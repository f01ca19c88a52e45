namespace Movra.Game;

/// <summary>Lists the rewards of all pairs in the game, with a tick at each pair that the player has found.</summary>
public class UIBumpRewardPool : EventScreen
{
    public static void ShowUI() => UIMgr.instance.ShowUI("BumpRewardPoolUI", new JsonTree());

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var challenger = Activities.GetPairMatchData()?.GetString("target");
        var cards = Table("pair_up").SubTrees()
            .Where(card => card.Row.GetString("hero") is var hero && (hero == "" || hero == challenger));
        List("list").Fill(cards, static (row, card) =>
        {
            var prize = card.Row.Goods("reward")[0];
            row.ShowItem(prize);
            row.SetText("name", ItemName(prize.id));
            row.SetActive("sp_right", Activities.HasRewardBeenAwarded(card.Key));
        });
    }
}
