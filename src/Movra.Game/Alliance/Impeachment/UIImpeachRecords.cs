namespace Movra.Game;

/// <summary>How earlier votes against leaders ended.</summary>
[RequiresChild("Records", typeof(XList))]
public class UIImpeachRecords : XUnionUI
{
    protected override bool IsForMembers => true;

    public static void ShowUI() => Open("ImpeachRecordsUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var votes = Store.GetSubJsonTreeList("impeachView.log");
        SetShown("Tip", votes.Count == 0);
        Fill(xWidget<XList>("Records")!, votes, static (row, vote) =>
        {
            SetText(row, "Result", vote.GetInt("agreeNum") > vote.GetInt("disagreeNum")
                ? $"[09AC01]{Localization.Get("word_victory")}[-]" : $"[BB0303]{Localization.Get("word_failure")}[-]");
            SetText(row, "LeaderName", UnionTexts.Typed(vote, "name"));
            SetText(row, "Time",
                XDateEx.UnixTimeStampToDateTime(vote.GetInt("voteEndTime")).ToString("yyyy-MM-dd", CultureInfo.InvariantCulture));
            UIImpeach.ShowTally(row, vote, withWords: false);
        });
    }
}
