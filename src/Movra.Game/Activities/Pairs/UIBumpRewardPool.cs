namespace Movra.Game;

/// <summary>Lists the rewards of all pairs, with a tick at each pair that the player has found.</summary>
public class UIBumpRewardPool : EventScreen
{
    public static void ShowUI() => UIMgr.instance.ShowUI("BumpRewardPoolUI", new JsonTree());

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        List("list").Fill(Table("pair_up").SubTrees(), static (row, card) =>
        {
            var prize = card.Row.Goods("reward")[0];
            row.ShowItem(prize);
            row.SetText("name", ItemName(prize.id));
            row.SetActive("sp_right", Activities.HasRewardBeenAwarded(card.Key));
        });
    }
}
