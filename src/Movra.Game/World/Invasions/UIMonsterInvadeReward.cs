/*
 * Builds the reward list from the configuration table, without a server request. The name of the
 * selected tab is also the key of its subtable, so the two must match. The tab listener refills
 * the list and scrolls back to its start.
 */
namespace Movra.Game;

/// <summary>Lists the rewards for the ranks in the monster invasion and for the last blow.</summary>
public class UIMonsterInvadeReward : SocialScreen
{
    private UIToggleEx m_tabs => xWidget<UIToggleEx>("Tabs");

    public static void Show(string tab) => Open("MonsterInvadeRewardUI", "tab", tab);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("DetailBtn", static () => UITip.ShowTextTip(Text("monster_world_rule2")));
    }

    protected override void Draw() => m_tabs.SetListener(UpdateRankList).SetTab(Args.GetString("tab", "personal"));

    private void UpdateRankList()
    {
        var table = ConfigManager.Table("kelda_monster_rank");
        var tab = m_tabs.currentTab!.Name;
        // The personal tab gets the "kill" entries after its own ranges; other tabs get only their
        // own.
        var rankRanges =
            table.SubTree(tab).SubTrees().Concat(tab == "personal" ? table.SubTree("kill").SubTrees() : []);
        List("RankContent").Refill([.. rankRanges.Select(static range => range.Row)], static (row, range) =>
        {
            var (first, last) = (range.GetInt("rank_min"), range.GetInt("rank_max"));
            row.ShowRankRewards(first, last, range.SubTree("reward"));
            // A range of 0 to 0 stands for the last blow, so its rank is replaced by a text, after
            // ShowRankRewards has run.
            if (first == 0 && last == 0)
                row.SetRankNoText(Text("Reward_Last_Blow"));
        });
        xWidget<ScrollView>("scroll").ResetPosition();
    }
}
