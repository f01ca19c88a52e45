namespace Movra.Game;

/// <summary>The cards of the deal, and in which order they were drawn.</summary>
public class UIDivinationRecord : EventScreen
{
    /// <param name="msg">The deal as "poker", and the drawn cards by position as "ids".</param>
    public static void Show(JsonTree msg) => UIMgr.instance.ShowUI("DivinationRecordUI", msg);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var deal = e.ps.GetStringList("poker");
        var drawn = e.ps.SubTree("ids").Values.Select(static card => $"{card}").ToList();
        List("List").Fill(deal.Index(), (place, card) =>
        {
            var turn = drawn.IndexOf(card.Item) + 1;
            var isUnknown = turn == 0 && UIDivination.IsMystery(card.Index, deal.Count);
            new UITarotItem(place).ShowForward(isUnknown ? null : Table("lottery_game_list", card.Item));
            place.SetActive("RecordFlag", turn > 0);
            place.SetText("Sort", turn > 0 ? Text("word_manyTimes", turn) : "");
            if (isUnknown)
                place.SetListener(() => UISpecialReward.ShowUI(UIDivination.GetMysticalReward(card.Index), null));
        });
    }
}
