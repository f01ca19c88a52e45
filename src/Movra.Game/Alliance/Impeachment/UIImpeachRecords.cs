/*
 * Draws its rows from impeachView.log in Store, which ZubUnionController.ImpeachActionView fills,
 * so that request has to be answered before this screen opens. UIImpeach, whose history button
 * leads here, is itself opened by that answer.
 */
namespace Movra.Game;

/// <summary>Lists the results of earlier votes on impeaching a leader.</summary>
public class UIImpeachRecords : XUnionUI
{
    protected override bool IsForMembers => true;

    public static void ShowUI() => Open("ImpeachRecordsUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var votes = Store.GetSubJsonTreeList("impeachView.log");
        SetActive("Tip", votes.Count == 0);
        xWidget<XList>("Records").Refill(votes, static (row, vote) =>
        {
            // Only a strict majority succeeds: 5 votes to 5 are shown as a failure.
            row.SetText("Result", vote.GetInt("agreeNum") > vote.GetInt("disagreeNum")
                ? $"[09AC01]{Text("word_victory")}[-]" : $"[BB0303]{Text("word_failure")}[-]");
            row.SetText("LeaderName", UnionTexts.Escaped(vote, "name"));
            row.SetText("Time",
                XDateEx.UnixTimeStampToDateTime(vote.GetInt("voteEndTime")).ToString("yyyy-MM-dd",
                    CultureInfo.InvariantCulture));
            UIImpeach.ShowTally(row, vote, withWords: false);
        });
    }
}
