/*
 * Reads the union_match rows for groupNewLevel and draws one line with rewards for each.
 */
namespace Movra.Game;

/// <summary>Lists the rewards for the top ranks in the league.</summary>
public class UIGuildRankReward : XLeagueUI
{
    public static void Show() => Open("GuildRankRewardUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var ranks = ConfigManager.GetConfig("union_match", m_info.GetInt("groupNewLevel")).SubTrees();
        xWidget<XList>("places").Refill([.. ranks.Index()], static (line, rank) =>
        {
            // The rank comes from the row's position, so the order in the config matters: index 0
            // is rank 1.
            SetRank(line, rank.Index + 1);
            line.GetWidget<XList>("Rewards").ShowItems(rank.Item.Row.GetSubJsonTree("reward", JsonTree.Empty));
        });
    }
}
