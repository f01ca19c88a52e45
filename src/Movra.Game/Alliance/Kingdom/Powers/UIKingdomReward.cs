/*
 * Sets the gifts in the local table against the receivers in the server's view. The king picks the
 * recipient before he opens the screen, and the reply to a gift replaces the view, so the counts
 * are redrawn from the server's data.
 */
namespace Movra.Game;

/// <summary>Lists the gifts that the king can give during his reign, and the players who have received them.</summary>
public class UIKingdomReward : KingScreen
{
    public static void Show(int k, bool isEdit, string uid)
    {
        // A king abroad gives from his home kingdom: with his castle in 12 and his home 7, k 12
        // becomes 7. Without isEdit, the kingdom is shown as requested.
        var kingdom = isEdit ? GetRuledKingdom(k) : k;
        World.GetKingdomRewardView(kingdom,
            view => Open("KingdomRewardUI", "k", kingdom, "isEdit", isEdit, "uid", uid, "view", view));
    }

    public override void UpdateUI() => List("list").Fill(Table("kelda_kingdom_reward").SubTrees(), (row, gift) =>
    {
        var receivers = KingdomData.GetSubJsonTreeList($"rewards.{gift.Key}");
        // Each receiver uses up one gift, so 10 gifts with 3 receivers leave 7. At 0 the button
        // below gets no action.
        var giftsLeft = gift.Row.GetInt("num") - receivers.Count;
        row.ShowGoal(Text(gift.Row.GetString("name_key")), gift.Row.Goods("reward"));
        row.SetText("buyProgress", Text("kingdom_gifts_left", giftsLeft, gift.Row.GetInt("num")));
        row.SetActive("receivers", receivers.Count > 0);
        row.OnTap("receivers", () => UIJailList.Show(receivers, "kingdom_receivers"));
        row.SetActive("TakeBtn", IsKing);
        if (IsKing)
            row.ShowActionButton("TakeBtn", "btn_lvse", Text("kingdom_give"), giftsLeft > 0 ? () =>
                Give(gift.Key.AsNumber()) : null);
    });

    protected override void RequestKingdomData(UIEventCallback cb) => World.GetKingdomRewardView(Kingdom, cb);

    private void Give(int gift)
    {
        if (RecipientId == "")
            ShowMessage("kingdom_pick_castle");
        else
            World.GiveKingdomReward(RecipientId, gift, CreateReplyHandler("kingdom_given"));
    }
}
