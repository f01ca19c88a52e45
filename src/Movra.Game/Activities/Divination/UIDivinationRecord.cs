namespace Movra.Game;

/// <summary>Shows the cards of the current tarot game, and the order in which they were drawn.</summary>
public class UIDivinationRecord : EventScreen
{
    /// <param name="msg">All cards of the game as "poker", and the drawn cards by position as "ids".</param>
    public static void Show(JsonTree msg) => UIMgr.instance.ShowUI("DivinationRecordUI", msg);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var cards = e.ps.GetStringList("poker");
        var drawn = e.ps.SubTree("ids").Values.Select(static card => $"{card}").ToList();
        List("List").Fill(cards.Index(), (slot, card) =>
        {
            var drawNumber = drawn.IndexOf(card.Item) + 1;
            var isUnknown = drawNumber == 0 && UIDivination.IsMystery(card.Index, cards.Count);
            new UITarotItem(slot).ShowForward(isUnknown ? null : Table("lottery_game_list", card.Item));
            slot.SetActive("RecordFlag", drawNumber > 0);
            slot.SetText("Sort", drawNumber > 0 ? Text("word_manyTimes", drawNumber) : "");
            if (isUnknown)
                slot.SetListener(() => UISpecialReward.ShowUI(UIDivination.GetMysticalReward(card.Index), null));
        });
    }
}
