namespace Movra.Game;

/// <summary>Lists the rewards for the top ranks in the league.</summary>
public class UIGuildRankReward : XLeagueUI
{
    public static void Show() => Open("GuildRankRewardUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var places = ConfigManager.GetConfig("union_match", m_info.GetInt("groupNewLevel")).SubTrees();
        xWidget<XList>("places").Refill([.. places.Index()], static (line, place) =>
        {
            SetRank(line, place.Index + 1);
            line.GetWidget<XList>("Rewards").ShowItems(place.Item.Row.GetSubJsonTree("reward", JsonTree.Empty));
        });
    }
}
