namespace Movra.Game;

/// <summary>Shows the king's message to his kingdom, and lets the king edit it.</summary>
public class UIKingdomNotice : KingScreen
{
    public static void Show(int k) =>
        World.GetKingdomMessageView($"{k}", view => Open("KingdomNoticeUI", "k", k, "view", view));

    public override void UpdateUI()
    {
        SetText("Message", View.GetString("message") == ""
            ? Text("kingdom_no_notice") : UnionTexts.Escaped(View, "message"));
        SetActive("desk", IsKing);
        Object.ShowActionButton("btn", "btn_lvse", Text("kingdom_publish"), EditMessage);
    }

    protected override void RequestView(UIEventCallback cb) => World.GetKingdomMessageView($"{Kingdom}", cb);

    private void EditMessage()
    {
        var left = View.GetInt("release_num");
        UIEditMessage.Show(
            "kingdom_notice", View.GetString("message"),
            answer => World.SetKingdomMessage(answer.GetString("content").Trim(), CreateReplyHandler(null)),
            left > 0 ? 0 : View.GetInt("next_time"), left, "kingdom_publish");
    }
}
