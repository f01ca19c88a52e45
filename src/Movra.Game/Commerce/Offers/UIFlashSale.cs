namespace Movra.Game;

/// <summary>
/// Sells a pack for a short time: the flash sale of the day, or an offer after the player has lost troops or a battle.
/// </summary>
public class UIFlashSale : OfferScreen
{
    /// <param name="offer">The offer's record, with its "last_time" and "buy_num".</param>
    public static void Show(string id, JsonTree? offer) =>
        UIMgr.instance.ShowUI("FlashSaleUI", JsonTree.Create("id", id, "payInfo", offer));

    /// <summary>Shows the next pack for players who have lost a battle. Closes the screen if there is none.</summary>
    [Callable]
    public void RefreshView()
    {
        if (Store.GetString("revenge_pay.pay_id") is { Length: > 0 } id)
            UpdateView(id, Store.GetSubJsonTree("revenge_pay")!);
        else
            CloseUI();
    }

    protected override void Draw()
    {
        var id = Args.GetString("id");
        var offer = Args.GetSubJsonTree("payInfo") ?? JsonTree.Empty;
        if (id.Length > 0 && offer.GetString("last_time").Length > 0)
        {
            UpdateView(id, offer);
            return;
        }
        Log.Error(id.Length == 0 ? "活动id不能为空" : "last_time is null");
        NextFrame(_ => CloseUI());
    }

    private void UpdateView(string id, JsonTree offer)
    {
        var pack = new Pack(id);
        var (title, limit, slogan) = pack.Type switch
        {
            "avenge" => ("avenge_" + id, "Buy_once", "RevengePack_slogen"),
            "restore" => ("restore_" + id, "word_PurchaseLimit", "word_RECOVERPACK_slogen"),
            "flash" => ("word_FLASH_SALE", "Buy_once", "xianshiyouhui"),
            _ => ("", "", ""),
        };
        SetText("title", Text(title));
        SetText("limitBuy", Text(limit, offer.GetInt("buy_num")));
        SetActive("DesSprite", slogan.Length > 0 && xSubObject("DesSprite").Need<Sprite>().SetLangSprite(slogan));
        xSubObject("BGRoot").MutualActivate(pack.Type + "BG");
        SetText("diamond", NumberFormat.Grouped(pack.Diamonds));
        SetText("givingDiamond", $"+{NumberFormat.Grouped(pack.BonusDiamonds)} ({Text("free_shop")})");
        SetText("DesLabel", Text("D_payment_tips5",
            NumberFormat.Grouped(pack.Diamonds + pack.BonusDiamonds),
            NumberFormat.Grouped(pack.Row.GetInt("item_diamond_value"))));
        ShowOffer(pack, SecondsLeft(offer), fliesIntoBag: true);
    }
}
