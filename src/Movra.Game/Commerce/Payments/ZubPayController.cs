/*
 * Turns the game server's payment notices into changes of the player's state. OnStart registers
 * OnPayNotice, which first applies the VIP values and the diamond balance, then reports the pack's
 * diamonds to two activities, and finally lets AdvanceOffer decide by pack type what becomes of
 * the offer that sold the pack. The offers keep their progress in the properties of Store, and a
 * family of packs is walked in the order of its configuration rows. The "avenge" offer is the
 * exception: its next state comes from a server reply, which UpdateRevengeOffer processes later.
 */
namespace Movra.Game;

/// <summary>
/// Handles purchases that the game server delivers. <see cref="ZubItemController"/> receives the same message and adds
/// the goods to the bag.
/// </summary>
public class ZubPayController : PayController
{
    private const string FestivalDiamondTask = "19", FlashSaleScreen = "FlashSaleUI";
    private const int SevenDayDiamondTask = 34;

    private PropController Store => Object.GetPropController();

    /// <summary>Returns the pack that has this product id in a store.</summary>
    /// <param name="platform">The column that contains the product ids of that store.</param>
    public static JsonTree? GetPayCfgByPlatform(string platform, string platformID) =>
        ConfigManager.Table(Pack.TableName).SubTrees()
            .FirstOrDefault(pack => pack.Row.GetString(platform) == platformID).Row;

    protected override void OnStart()
    {
        // Must come before base.OnStart, which reads the flag to decide whether to listen for web
        // orders. RequestPay reads it too: when false, the caller's row itself becomes the order.
        is_pelmo_server = false;
        base.OnStart();
        Object.Need<ZubMsgDispatch>().RegisterHandler(ZubMsgNo.ACK_SYS_NOTICE_PAY, this, OnPayNotice);
    }

    /// <summary>Returns the id of the next pack in the same family; null after the last.</summary>
    private static int? FindNextPack(Pack pack, Predicate<JsonTree>? filter = null) =>
        ZubShopController.GetAllConfigByType(pack.Type)
            .SkipWhile(row => row.GetString("id") != pack.Id).Skip(1)
            .FirstOrDefault(row => filter?.Invoke(row) != false)?.GetInt("id");

    /// <summary>
    /// Closes the offer's screen after a purchase and presents the pack. Does nothing if the goods fly into the bag
    /// instead.
    /// </summary>
    private static void PresentPurchase(Pack pack, string offerScreen)
    {
        // Skips only the presentation. Callers still advance the offer's state afterwards.
        if (ZubShopController.NeedPopupReward)
            return;
        UIFirstStoreReward.ShowInQueue(pack.Id);
        UIMgr.instance.CloseUI(offerScreen);
    }

    private void OnPayNotice(XEvent e)
    {
        if (JsonTree.ParseReceived(e.ps.GetString("msg")) is not { IsEmpty: false } notice)
            return;
        var vip = Object.Need<VIPController>();
        vip.UpdateVipLevel(notice.GetInt("vip_lv"));
        vip.UpdateVipTime(notice.GetInt("vip_time"));
        vip.UpdateVipScore(notice.GetInt("vip_score"));
        vip.UpdateSVipLevel(notice.GetInt("svip_lv"));
        Object.GetZubPropController().SyncDiamond(notice.GetInt("info.money.D"));
        // The default of -1 stands for a property that isn't set, so a state that is already
        // there, even 0, isn't overwritten by later purchases.
        if (Store.GetInt("first_pay_gift", -1) == -1)
            Object.GetActivityController().SetFirstPaymentGiftState(0);
        // A notice without a known pack ends here, but its VIP values and diamond balance have
        // already been applied.
        if (new Pack(notice.GetString("info.id")) is not { Id.Length: > 0, Row.IsEmpty: false } pack)
            return;
        Object.GetZubActivityController().UpdateThemeActivityProgress(FestivalDiamondTask, pack.Diamonds);
        Object.GetZubActivityController().UpdateSevenDayTaskProgress(SevenDayDiamondTask, pack.Diamonds, true);
        AdvanceOffer(pack);
    }

    /// <summary>
    /// A pack that matches no case, such as a "quick" one whose "sort" isn't 1, leaves the offers
    /// unchanged.
    /// </summary>
    private void AdvanceOffer(Pack pack)
    {
        switch (pack.Type)
        {
            // Compares the id, not the type, and has to stay first: otherwise a pack that is also
            // of a type listed below would advance that type's offer instead.
            case var _ when pack.Id == Store.GetString("payment_first.ice_id"):
                AdvanceSeries(pack, "ice", null);
                break;
            case "kingdom_sale":
                PresentPurchase(pack, "KingdomSaleUI");
                // Moves the sale to the next pack, or switches it off after the last one.
                Store.UpdatePropertySet(
                    FindNextPack(pack) is { } next
                        ? new JsonTree { ["kingdomSale.pay_id"] = next }
                        : new JsonTree { ["kingdomSale"] = false });
                break;
            case "quick" when pack.Row.GetInt("sort") == 1:
                AdvanceSeries(pack, "quick", FindNextPack(pack, static row => row.GetInt("sort") == 1));
                break;
            case "hero_special2":
                AdvanceSeries(pack, "h7", FindNextPack(pack));
                break;
            case "avenge":
                // The reply arrives later, so nothing after this call may rely on the updated
                // offer.
                Object.Need<ZubShopController>().GetStoredValueInfo(UpdateRevengeOffer);
                break;
            case "restore":
                // Counts the purchase. When no more packs can be bought, deletes the offer's data, which removes its
                // menu button.
                Store.SetInt("restore_pay.buy_num", Store.GetInt("restore_pay.buy_num") - 1);
                // For example, a count of 2 has become 1 and the offer stays; a count of 1 has
                // become 0 and the offer goes.
                if (Store.GetInt("restore_pay.buy_num") < 1)
                    Store.UpdatePropertySet(
                        new JsonTree { ["restore_pay.pay_id"] = null, ["restore_pay.last_time"] = null });
                UIMgr.instance.CloseUI(FlashSaleScreen);
                break;
            case "flash":
                Store.SetInt("panic_buying.last_time", 0);
                UIMgr.instance.CloseUI(FlashSaleScreen);
                break;
            case "growth":
                Store.SetInt("growthFund.payment", 1);
                break;
            // Buying an earlier pack of this family changes nothing here; only the last one closes
            // the offer.
            case "back" when FindNextPack(pack) is null:
                Store.SetInt("back_payment_open", 0);
                break;
        }
    }

    /// <summary>
    /// Stores the next pack's id, or marks the series as finished with "_fn" if there is none. The
    /// mark needs the stored id to equal the purchased pack, so buying a different last pack
    /// doesn't end the series. "ice" passes null and its id has just been matched, so one purchase
    /// sets payment_first.ice_fn to 1.
    /// </summary>
    private void AdvanceSeries(Pack pack, string seriesKey, int? next)
    {
        PresentPurchase(pack, "FirstStoredUI");
        if (next is { } id)
            Store.SetInt($"payment_first.{seriesKey}_id", id, fireEvent: false);
        else if (Store.GetString($"payment_first.{seriesKey}_id") == pack.Id)
            Store.SetInt($"payment_first.{seriesKey}_fn", 1);
    }

    private void UpdateRevengeOffer(JsonTree reply)
    {
        var offer = reply.GetSubJsonTreeList("activity")
            .Find(static offer => new Pack(offer.GetString("id")).Type == "avenge");
        // Added to the reply's "last_time" below: with 600 in the reply and 40 elapsed since
        // login, "640" is stored. Without an offer, both properties become null.
        var sinceLogin = TimeMgr.instance.GetTimeStamp() - TimeMgr.instance.LoginTime;
        Store.UpdatePropertySet(new JsonTree
        {
            ["revenge_pay.pay_id"] = offer?.GetString("id"),
            ["revenge_pay.last_time"] =
                (offer?.GetInt("last_time") + sinceLogin)?.ToString(CultureInfo.InvariantCulture),
        });
        // Comes after the update, so that the screen is refreshed when the new values are in
        // place.
        UIMgr.instance.OnEvent(FlashSaleScreen, "RefreshView");
    }
}
