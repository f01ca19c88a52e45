/*
 * Picks a row of "f_lottery_list" by the type passed to Show, "1" for "common" and "3" for
 * "advanced", and fills the list with one cell for each entry.
 */
using static Movra.Game.ConfigManager;
using static Movra.Game.ShopViews;

namespace Movra.Game;

/// <summary>Lists the prizes that can be drawn in the tavern.</summary>
public class UIPubLotteryRewards : ShopScreen
{
    /// <param name="type">"common" or "advanced".</param>
    public static void Show(string type) => UIMgr.instance.ShowUI("PubLotteryRewardsUI", JsonTree.Create("type", type));

    protected override void Draw()
    {
        var pool = Row("f_lottery_list",
            Args.GetString("type") switch { "common" => "1", "advanced" => "3", _ => "none" });
        // Only the first item of an entry is shown. Index 0 is read without a check, so an entry
        // needs at least one.
        var prizes = pool.SubTrees().Select(static entry => GetCounts(entry.Row.GetSubJsonTree("item"))[0]);
        xWidget<XList>("list").Fill(prizes, static (cell, prize) =>
        {
            var box = cell.Need<XZubViewBox>();
            if (Table("hero").ContainsKey(prize.Id))
                box.SetHero(JsonTree.Create("id", prize.Id, "quality", Row("hero", prize.Id).GetInt("grade") + 1));
            else
                box.SetItem(prize.Id, prize.Count);
        });
    }
}
