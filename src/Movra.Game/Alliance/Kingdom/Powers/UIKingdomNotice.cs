/*
 * Shows the message from the view that Show loaded. Editing hands the unescaped text to
 * UIEditMessage, and the reply to the new message replaces the view and redraws the screen.
 */
namespace Movra.Game;

/// <summary>Shows the king's message to his kingdom, and lets the king edit it.</summary>
public class UIKingdomNotice : KingScreen
{
    public static void Show(int k) =>
        World.GetKingdomMessageView($"{k}", view => Open("KingdomNoticeUI", "k", k, "view", view));

    public override void UpdateUI()
    {
        SetText("Message", KingdomData.GetString("message") == ""
            ? Text("kingdom_no_notice") : UnionTexts.Escaped(KingdomData, "message"));
        SetActive("desk", IsKing);
        Object.ShowActionButton("btn", "btn_lvse", Text("kingdom_publish"), EditMessage);
    }

    protected override void RequestKingdomData(UIEventCallback cb) => World.GetKingdomMessageView($"{Kingdom}", cb);

    private void EditMessage()
    {
        var editsLeft = KingdomData.GetInt("release_num");
        // The time of the next edit is passed on only when no edits are left; otherwise 0 is
        // passed.
        UIEditMessage.Show(
            "kingdom_notice", KingdomData.GetString("message"),
            answer => World.SetKingdomMessage(answer.GetString("content").Trim(), CreateReplyHandler(null)),
            editsLeft > 0 ? 0 : KingdomData.GetInt("next_time"), editsLeft, "kingdom_publish");
    }
}
