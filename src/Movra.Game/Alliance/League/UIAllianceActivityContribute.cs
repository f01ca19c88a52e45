namespace Movra.Game;

/// <summary>The members by what they have scored in the league.</summary>
public class UIAllianceActivityContribute : XLeagueUI
{
    public static void ShowUI() =>
        m_actControl.sendHttpMemberRank(static reply => UIMgr.instance.ShowUI("AllianceActivityContributionUI", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Draw(e.ps);
        KeepAsking(Fetch);
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Fetch, Score);
    }

    protected void Fetch() => m_actControl.sendHttpMemberRank(WhileOpen(Draw));

    private void Draw(JsonTree ranking)
    {
        Reveal("mrank", ranking.GetInt("my_rank.rank") != 0);
        DrawFace(Object, "own_head", Store.GetString("lord.head"));
        Put("my_score", $"{Text("word_integral")}{ranking.GetInt("my_rank.score"):N0}");
        Put("my_rank", $"{Text("island_myRank")} {ranking.GetInt("my_rank.rank")}");
        xWidget<XList>("places").Refill(ranking.GetSubJsonTreeList("rank_list"), (line, row) =>
        {
            SetPlace(line, row.GetInt("rank"));
            DrawFace(line, "lord_head", row.GetString("head"));
            line.Put("name", UnionTexts.Typed(row, "name"));
            line.Put("score", row.GetInt("score"));
            line.Put("contribution", $"{row.GetInt("finish_num")}/{row.GetInt("accept_num")}");
            line.Reveal("bg", row.GetString("uidk") == Lord.uidk);
        });
    }
}
