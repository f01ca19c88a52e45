/*
 * Draws the league's icon and name from the store at once, then fills in the ranking when the
 * reply arrives. Fetch runs on opening, by polling and when the alliance's own score changes; Draw
 * replaces the whole list each time.
 */
namespace Movra.Game;

/// <summary>Ranks the alliances by their score in the league.</summary>
public class UIGuildRank : XLeagueUI
{
    private const int m_rank_page_num = 50;

    public static void Show() => Open("GuildRankUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        DrawLeague();
        Fetch();
        Poll(Fetch);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("Rank", UIGuildRankReward.Show);
        RedrawOn(Fetch, AllianceScorePath);
    }

    private void Fetch() => ActivityController.GetGuildRankData(1, m_rank_page_num, WhileOpen(Draw));

    /// <summary>
    /// Fills the list and the separate line for the player's own alliance from the same reply.
    /// </summary>
    private void Draw(JsonTree reply)
    {
        xWidget<XList>("places").Refill(reply.GetSubJsonTreeList("rank_list"), static (line, row) =>
        {
            SetRank(line, row.GetInt("rank"));
            line.SetText("name", UnionTexts.FormatTaggedName(row));
            line.SetText("scores", row.GetInt("score"));
            // Marks the player's own alliance, recognised by its gid.
            line.SetActive("bg", row.GetString("gid") == Union.gid);
            line.SetListener(() => UIOthersStrongestUnion.Show(row.GetString("gid"), false, false));
        });
        // Rank 0 means that the alliance has no place yet, so its own line is hidden.
        SetActive("mrank", reply.GetInt("my_rank.rank") != 0);
        SetText("mrank/rank", NameValue("rankingList_tips3", reply.GetInt("my_rank.rank")));
        SetText("mrank/scores", NameValue("activity_clan_point", reply.GetInt("my_rank.score")));
        xWidget<Sprite>("mrank/Icon").SetSpriteName(reply.GetString("my_rank.img", "null"));
    }
}
