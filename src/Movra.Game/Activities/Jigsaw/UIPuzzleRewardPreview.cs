/*
 * Draws one picture's reward tables from its "task" row, which Show passes as the view data.
 * OnShow only selects the first tab. The tab listener set in OnStart then picks the view and fills
 * its list.
 */
namespace Movra.Game;

/// <summary>Lists the rewards of a jigsaw: for its stars, for ranks in the kingdom and for ranks worldwide.</summary>
public class UIPuzzleRewardPreview : EventScreen
{
    private UIToggleEx Tabs => xWidget<UIToggleEx>("TabInfo");

    public static void Show(JsonTree row) => UIMgr.instance.ShowUI("InterestingPuzzleRewardPreviewUI", row);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowBanner("puzzle");
        Tabs.SetTab("StarReward");
    }

    protected override void OnStart()
    {
        base.OnStart();
        Tabs.SetListener(() =>
        {
            // Any tab other than the stars and the local ranking shows "w_rank".
            if (Tabs.currentTab!.Name == "StarReward")
                ShowStars(viewData!);
            else
                ShowRanks(viewData!, Tabs.currentTab.Name == "LocalRankingReward" ? "rank" : "w_rank");
        });
    }

    private XList OpenRewardList(string view)
    {
        xSubObject("Views").ShowOnly(view);
        return xSubObject(view).List("list");
    }

    /// <summary>
    /// The key is the number of stars: key 3 lights three and lists "reward.3". The longest time
    /// for one star also limits a game's length.
    /// </summary>
    private void ShowStars(JsonTree picture) =>
        OpenRewardList("StarRewardView").Fill(picture.SubTree("star").SubTrees(), (row, stars) =>
        {
            UIStarReward.LightStars(row, stars.Key.AsNumber());
            row.SetText("Time", NumberFormat.Duration(stars.Row.GetInt("max")));
            row.ShowGoods("RewardsList", picture.Goods("reward." + stars.Key));
        });

    /// <summary>
    /// Tiers and rewards share their keys, so tier 2 of "w_rank" takes "w_rank_reward.2".
    /// </summary>
    private void ShowRanks(JsonTree picture, string ranking) =>
        OpenRewardList("RankView").Fill(picture.SubTree(ranking).SubTrees(), (row, tier) =>
            row.CheckAddComponent<XRankingReward>().SetItem(
                tier.Row.GetInt("min"), tier.Row.GetInt("max"), picture.SubTree($"{ranking}_reward.{tier.Key}")));
}
