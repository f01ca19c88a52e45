namespace Movra.Game;

/// <summary>What the king has to say to his kingdom.</summary>
[RequiresChild("words", typeof(TextInput))]
public class UIKingdomNotice : KingScreen
{
    private TextInput Words => xWidget<TextInput>("words")!;

    public static void Show(int k) => World.GetKingdomMessageView($"{k}", view => Open("KingdomNoticeUI", "k", k, "view", view));

    public override void UpdateUI()
    {
        var left = View.GetInt("release_num");
        Object.Put("Message", View.GetString("message") == "" ? Text("kingdom_no_notice") : UnionTexts.Typed(View, "message"));
        Object.Reveal("desk", IsKing);
        Object.Put("left", Text("kingdom_notices_left", left));
        Object.RunClock("clock", left > 0 ? 0 : View.GetInt("next_time") - Now, () => Show(Kingdom));
        Object.Offer(
            "btn", "btn_lvse", Text("kingdom_publish"), left > 0 ? () => World.SetKingdomMessage(Words.Text.Trim(), Done(null)) : null);
        Words.Text = "";
    }
}
