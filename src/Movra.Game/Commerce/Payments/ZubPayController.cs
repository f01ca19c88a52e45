namespace Movra.Game;

/// <summary>Purchases that the game server delivers. The goods go to the bag, which hears the same notice.</summary>
public class ZubPayController : PayController
{
    private const string BoughtDiamondsTask = "19", FlashSale = "FlashSaleUI";
    private const int BoughtDiamondsWeekTask = 34;

    private PropController Store => Object.GetPropController();

    /// <summary>The pack that a store knows by an id.</summary>
    /// <param name="platform">The column of that store's ids.</param>
    public static JsonTree? GetPayCfgByPlatform(string platform, string platformID) =>
        ConfigManager.Table(Pack.Table).SubTrees()
            .FirstOrDefault(pack => pack.Row.GetString(platform) == platformID).Row;

    protected override void OnStart()
    {
        is_pelmo_server = false;
        base.OnStart();
        Object.Need<ZubMsgDispatch>().RegisterHandler(ZubMsgNo.ACK_SYS_NOTICE_PAY, this, OnPayNotice);
    }

    /// <summary>The pack that follows one in its family; null after the last.</summary>
    private static int? After(Pack pack, Predicate<JsonTree>? belongs = null) =>
        ZubShopController.GetAllConfigByType(pack.Family)
            .SkipWhile(row => row.GetString("id") != pack.Id).Skip(1)
            .FirstOrDefault(row => belongs?.Invoke(row) != false)?.GetInt("id");

    /// <summary>A pack that was bought on its offer's screen is presented in place of that.</summary>
    private static void Present(Pack pack, string offer)
    {
        if (ZubShopController.NeedPopupReward)
            return;
        UIFirstStoreReward.ShowInQueue(pack.Id);
        UIMgr.instance.CloseUI(offer);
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
        if (Store.GetInt("first_pay_gift", -1) == -1)
            Object.GetActivityController().SetFirstPaymentGiftState(0);
        if (new Pack(notice.GetString("info.id")) is not { Id.Length: > 0, Row.IsEmpty: false } pack)
            return;
        Object.GetZubActivityController().UpdateThemeActivityProgress(BoughtDiamondsTask, pack.Diamonds);
        Object.GetZubActivityController().UpdateSevenDayTaskProgress(BoughtDiamondsWeekTask, pack.Diamonds, true);
        MoveOfferOn(pack);
    }

    private void MoveOfferOn(Pack pack)
    {
        switch (pack.Family)
        {
            case var _ when pack.Id == Store.GetString("payment_first.ice_id"):
                MoveSeriesOn(pack, "ice", null);
                break;
            case "kingdom_sale":
                Present(pack, "KingdomSaleUI");
                Store.UpdatePropertySet(
                    After(pack) is { } next
                        ? new JsonTree { ["kingdomSale.pay_id"] = next }
                        : new JsonTree { ["kingdomSale"] = false });
                break;
            case "quick" when pack.Row.GetInt("sort") == 1:
                MoveSeriesOn(pack, "quick", After(pack, static row => row.GetInt("sort") == 1));
                break;
            case "hero_special2":
                MoveSeriesOn(pack, "h7", After(pack));
                break;
            case "avenge":
                Object.Need<ZubShopController>().GetStoredValueInfo(OfferRevenge);
                break;
            case "restore":
                // The entrance goes with the last that can be bought.
                Store.SetInt("restore_pay.buy_num", Store.GetInt("restore_pay.buy_num") - 1);
                if (Store.GetInt("restore_pay.buy_num") < 1)
                    Store.UpdatePropertySet(
                        new JsonTree { ["restore_pay.pay_id"] = null, ["restore_pay.last_time"] = null });
                UIMgr.instance.CloseUI(FlashSale);
                break;
            case "flash":
                Store.SetInt("panic_buying.last_time", 0);
                UIMgr.instance.CloseUI(FlashSale);
                break;
            case "growth":
                Store.SetInt("growthFund.payment", 1);
                break;
            case "back" when After(pack) is null:
                Store.SetInt("back_payment_open", 0);
                break;
        }
    }

    private void MoveSeriesOn(Pack pack, string record, int? next)
    {
        Present(pack, "FirstStoredUI");
        if (next is { } id)
            Store.SetInt($"payment_first.{record}_id", id, fireEvent: false);
        else if (Store.GetString($"payment_first.{record}_id") == pack.Id)
            Store.SetInt($"payment_first.{record}_fn", 1);
    }

    private void OfferRevenge(JsonTree view)
    {
        var offer = view.GetSubJsonTreeList("activity")
            .Find(static offer => new Pack(offer.GetString("id")).Family == "avenge");
        var sinceLogin = TimeMgr.instance.GetTimeStamp() - TimeMgr.instance.LoginTime;
        Store.UpdatePropertySet(new JsonTree
        {
            ["revenge_pay.pay_id"] = offer?.GetString("id"),
            ["revenge_pay.last_time"] =
                (offer?.GetInt("last_time") + sinceLogin)?.ToString(CultureInfo.InvariantCulture),
        });
        UIMgr.instance.OnEvent(FlashSale, "RefreshView");
    }
}
