namespace Movra.Game;

/// <summary>The members by what they have scored in the league.</summary>
[RequiresChild("places", typeof(XList))]
[RequiresChild("mrank")]
public class UIAllianceActivityContribute : XLeagueUI
{
    public static void ShowUI() =>
        m_actControl.sendHttpMemberRank(static reply => UIMgr.instance.ShowUI("AllianceActivityContributionUI", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Draw(e.ps);
    }

    protected void Draw(JsonTree ranking)
    {
        SetShown("mrank", ranking.GetInt("my_rank.rank") != 0);
        SetHead(Object, "own_head", Store.GetString("lord.head"));
        SetText("my_score", Localization.Get("word_integral") + ranking.GetInt("my_rank.score"));
        SetText("my_rank", $"{Localization.Get("island_myRank")} {ranking.GetInt("my_rank.rank")}");
        Fill(xWidget<XList>("places")!, ranking.GetSubJsonTreeList("rank_list"), (line, row) =>
        {
            SetPlace(line, row.GetInt("rank"));
            SetHead(line, "lord_head", row.GetString("head"));
            SetText(line, "name", UnionTexts.Typed(row, "name"));
            SetText(line, "score", row.GetString("score"));
            SetText(line, "contribution", $"{row.GetInt("finish_num")}/{row.GetInt("accept_num")}");
            SetShown(line, "bg", row.GetString("uidk") == Lord.uidk);
        });
    }
}
