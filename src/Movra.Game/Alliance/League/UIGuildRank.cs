namespace Movra.Game;

/// <summary>The alliances by their score in the league.</summary>
[RequiresChild("places", typeof(XList))]
[RequiresChild("mrank")]
public class UIGuildRank : XLeagueUI
{
    private const int m_rank_page_num = 50;

    public static void Show() => Open("GuildRankUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        DrawLeague();
        ActivityController.GetGuildRankData(1, m_rank_page_num, reply =>
        {
            if (this != null)
                Draw(reply);
        });
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnClick("Rank", UIGuildRankReward.Show);
    }

    private void Draw(JsonTree reply)
    {
        Fill(xWidget<XList>("places")!, reply.GetSubJsonTreeList("rank_list"), static (line, row) =>
        {
            SetPlace(line, row.GetInt("rank"));
            SetText(line, "name", UnionTexts.Tagged(row));
            SetText(line, "scores", row.GetString("score"));
            SetShown(line, "bg", row.GetString("gid") == Union.gid);
            line.SetListener(() => UIOthersStrongestUnion.Show(row.GetString("gid"), false, false));
        });
        SetShown("mrank", reply.GetInt("my_rank.rank") != 0);
        SetText("mrank/rank", $"{Localization.Get("rankingList_tips3")}: {reply.GetInt("my_rank.rank")}");
        SetText("mrank/scores", $"{Localization.Get("activity_clan_point")}: {reply.GetInt("my_rank.score")}");
        xWidget<Sprite>("mrank/Icon").SetSpriteName(reply.GetString("my_rank.img", "null"));
    }
}
