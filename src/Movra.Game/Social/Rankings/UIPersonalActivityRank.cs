namespace Movra.Game;

/// <summary>Shows the ranking of a personal, daily or kingdom event, and the rewards for its ranks.</summary>
public class UIPersonalActivityRank : SocialScreen
{
    private const int Personal = 1, Daily = 2;

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Tabs");

    /// <summary>Opens the screen once the ranking has been received.</summary>
    public static void Show(int section, string tab_name, int type, int kingdomId) =>
        Fetch(section, type, kingdomId, ranking =>
    {
        ranking.SetInt("section", section);
        ranking.SetString("tab_name", tab_name);
        ranking.SetInt("type", type);
        ranking.SetInt("kid", kingdomId);
        UIMgr.instance.ShowUI("PersonalActivityRankUI", ranking);
    });

    protected override void OnStart()
    {
        base.OnStart();
        Tabs.SetListener(DrawTab);
        RedrawOn(RefreshRanking, "dailyActivity.userActivityData", "kingdomActivity.userActivityData",
            UIPersonalActivity.ScorePath);
    }

    protected override void Draw()
    {
        DrawRanking(Args);
        Poll(RefreshRanking);
        var (table, columnPrefix) = Args.GetInt("type") switch
        {
            Personal => ("personal_activity_rank", "rank_"),
            Daily => ("daily_activity_rank", ""),
            _ => ("kingdom_activity_rank", ""),
        };
        List("RankRewardList").Refill([.. ConfigManager.Row(table, Args.GetString("section")).SubTrees()],
            (row, band) =>
                row.ShowRankRewards(band.Row.GetInt(columnPrefix + "min"), band.Row.GetInt(columnPrefix + "max"),
                    band.Row.SubTree("reward")));
        Tabs.SetTab(Args.GetString("tab_name", "rank"), false);
        DrawTab();
    }

    private static void Fetch(int section, int type, int kingdomId, UIEventCallback cb)
    {
        if (type == Personal)
            Player.GetRankController().PersonRankView(cb);
        else if (type == Daily)
            Player.Need<ZubDailyActivityController>().GetDailyActivityRankInfo($"{section}", kingdomId, cb);
        else
            Player.Need<ZubKingdomActivityController>().GetActivityRankInfo($"{section}", kingdomId, cb);
    }

    private void RefreshRanking() =>
        Fetch(Args.GetInt("section"), Args.GetInt("type"), Args.GetInt("kid"), WhileOpen(DrawRanking));

    private void DrawRanking(JsonTree ranking)
    {
        var (entries, ownRank) = (ranking.GetSubJsonTreeList("rank_list"), ranking.GetInt("my_rank"));
        SetText("ExplainLbl", ownRank > 0 ? Text("clan_function_57", ownRank) : Text("rankingList_tips2"));
        SetActive("ranking_no_data", entries.Count == 0);
        List("RankContent").Refill(entries, (row, entry) =>
        {
            DrawPortrait(row, entry);
            row.SetRankNo(entry.GetInt("rank"), entry.GetInt("rank"));
            row.SetText("who", UnionTexts.Escaped(entry, "name"));
            var alliance = entry.GetString("g_name") == ""
                ? Text("word_notHaveing")
                : UnionTexts.Escaped(entry, "g_name");
            row.SetText("Info2", Text("teleport_function_38", alliance));
            row.SetText("Info3", UnionTexts.FormatAmount(entry, "score"));
        });
    }

    private void DrawTab()
    {
        var showsRewards = Tabs.currentTab?.Name == "reward";
        SetActive("RankInfo", !showsRewards);
        SetActive("RankRewardInfo", showsRewards);
        SetText("bar/title", Text(showsRewards ? "word_rankingAward" : "word_rnkingofpoints"));
    }
}
