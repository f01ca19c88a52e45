/*
 * Joins the local table of buffs with the running ones listed in the server's view, which Show
 * loads before the screen opens. A purchase is sent through WorldController, and its reply becomes
 * the new view and redraws the list.
 */
namespace Movra.Game;

/// <summary>Lists the buffs that the king can buy for his whole kingdom.</summary>
public class UIKingdomEnhance : KingScreen
{
    public static void Show(string k) =>
        World.GetKingdomEnhanceView(k, view => Open("KingdomEnhanceUI", "k", k.AsNumber(), "view", view));

    public override void UpdateUI() => List("list").Fill(Table("kelda_kingdom_buff").SubTrees(), (row, buff) =>
    {
        var name = Text(buff.Row.GetString("name_key"));
        var price = buff.Row.GetInt("cost.D");
        var effects = buff.Row.SubTree("effect");
        // A buff that isn't running counts as ending at 0, which gives a negative number, so the
        // king can buy it. One that ends 90 seconds from now gives 90, which hides the button.
        var secondsLeft = (KingdomData.GetSubJsonTreeList("enhance")
            .Find(running => running.GetString("id") == buff.Key)?.GetInt("endTime") ?? 0) - Now;
        row.SetSprite("icon", buff.Row.GetString("pic_key"));
        row.SetText("name", name);
        // The table holds fractions, so 0.15 is shown as +15%, without decimals.
        row.SetText("effects", string.Join(
            '\n', effects.GetKeys().Select(key => $"{Text("buff_name_" + key)} +{effects.GetFloat(key) * 100:0}%")));
        row.StartCountdown("running", secondsLeft, UpdateAfterCountdown);
        row.SetActive("btn", IsKing && secondsLeft < 1);
        row.SetText("price", $"{price:N0}");
        row.OnTap("btn", () => ShowConfirm(
            Text("kingdom_enhance_ask", name, buff.Row.GetInt("time") / 3600, NumberFormat.Grouped(price)), "word_ok",
            () =>
            {
                // The balance is checked on confirmation, since it can change while the question
                // is open.
                if (Player.Need<ZubShopController>().CheckDiamondEnough(price, true))
                    World.KingdomEnhance($"{Kingdom}", buff.Key, CreateReplyHandler(null));
            }));
    });

    protected override void RequestKingdomData(UIEventCallback cb) => World.GetKingdomEnhanceView($"{Kingdom}", cb);
}
