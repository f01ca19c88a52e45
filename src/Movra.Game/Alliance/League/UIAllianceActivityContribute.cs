/*
 * Loads the ranking before the screen opens, so that OnShow can draw it straight from the event's
 * arguments. RequestRanking then fetches it again by polling and when the alliance's score
 * changes, and each reply goes through Draw.
 */
namespace Movra.Game;

/// <summary>Ranks the alliance's members by their score in the league.</summary>
public class UIAllianceActivityContribute : XLeagueUI
{
    public static void ShowUI() =>
        m_actControl.sendHttpMemberRank(static reply => UIMgr.instance.ShowUI("AllianceActivityContributionUI", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        // UIGuildContributionRank opens without a ranking, so for it this first draw has no rows
        // and its own request follows.
        Draw(e.ps);
        Poll(RequestRanking);
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(RequestRanking, AllianceScorePath);
    }

    protected void RequestRanking() => m_actControl.sendHttpMemberRank(WhileOpen(Draw));

    private void Draw(JsonTree ranking)
    {
        // Rank 0 means that the player has no place, so his rank is hidden.
        SetActive("mrank", ranking.GetInt("my_rank.rank") != 0);
        DrawPortrait(Object, "own_head", Store.GetString("lord.head"));
        SetText("my_score", $"{Text("word_integral")}{ranking.GetInt("my_rank.score"):N0}");
        SetText("my_rank", $"{Text("island_myRank")} {ranking.GetInt("my_rank.rank")}");
        xWidget<XList>("places").Refill(ranking.GetSubJsonTreeList("rank_list"), (line, row) =>
        {
            SetRank(line, row.GetInt("rank"));
            DrawPortrait(line, "lord_head", row.GetString("head"));
            line.SetText("name", UnionTexts.Escaped(row, "name"));
            line.SetText("score", row.GetInt("score"));
            // Finished tasks out of accepted ones, for example 3/5.
            line.SetText("contribution", $"{row.GetInt("finish_num")}/{row.GetInt("accept_num")}");
            line.SetActive("bg", row.GetString("uidk") == Lord.uidk);
        });
    }
}
