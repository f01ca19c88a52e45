using static Movra.Game.ConfigManager;

namespace Movra.Game;

// Sends the requests of the shops. Their callbacks are only called if the request was successful.
public partial class ZubShopController
{
    private const string DecomposeView = "resolveStoreView";
    private const int DailyDealTask = 46;

    private PropController Store => Object.GetPropController();

    private ZubItemController Items => Object.GetZubItemController();

    /// <summary>Requests the packs and the plain diamonds on offer.</summary>
    public void GetStoredValueInfo(UIEventCallback? cb) => Request("ShopAction.buyDiamondView", cb);

    /// <summary>Requests the packs that strengthen heroes.</summary>
    public void GetHeroRaiseInfo(UIEventCallback? cb) => Request("ShopAction.heroDiamondView", cb);

    /// <summary>Requests the daily deals.</summary>
    public void DailyDealView(UIEventCallback? cb) => Request("ShopAction.dailyDealView", cb);

    public void DailyDealRefresh(UIEventCallback? cb) => Request("ShopAction.dailyDealRefresh", cb);

    /// <param name="paidItem">The "id" and "count" of an item that is part of the price. The item is removed from the
    /// bag here, because the reply doesn't mention it.</param>
    public void DailyDealBuy(int option, string id, JsonTree? paidItem, UIEventCallback? cb) =>
        Request("ShopAction.dailyDealBuy", reply =>
        {
            if (paidItem is { IsEmpty: false })
                Items.RemoveItemData(paidItem.GetString("id"), paidItem.GetInt("count"));
            Items.AddItemData(reply.GetSubJsonTree("item_list") ?? JsonTree.Empty, true);
            cb?.Invoke(reply);
            Object.GetZubActivityController().UpdateSevenDayTaskProgress(DailyDealTask, 1, true);
        }, "buy_type", option, "id", id);

    public void GetMysteryStoreView(bool isRefresh, UIEventCallback? cb) =>
        Request("ShopAction.mysteryStoreView", cb, "refresh", isRefresh ? 1 : 0);

    public void BuyMysteryItems(int grid, UIEventCallback? cb) =>
        Request("ShopAction.buyMysteryItems", AddItemsThen(cb), "grid", grid);

    public void GetDecomposeShopViewData(UIEventCallback? cb) => Request("ShopAction.resolveStoreView", reply =>
    {
        Store.SetSubJsonTree(DecomposeView, reply);
        cb?.Invoke(reply);
    });

    /// <param name="counts">The numbers of items to decompose, by item id.</param>
    public void DecomposeItem(JsonTree counts, UIEventCallback? cb) => Request("ItemAction.resolveEquip", reply =>
    {
        cb?.Invoke(reply);
        UIMgr.instance.OnEvent("MysteryStoreShopUI", "UpdateResources");
        UIMgr.instance.ShowMessage(counts.IsEmpty ? "Maincity_136" : "equipment_split_tip4");
    }, "item", counts);

    public void DecomposeShopBuy(string id, int num, UIEventCallback? cb) =>
        Request("ShopAction.resolveStoreBuy", AddItemsThen(reply =>
        {
            Store.SetSubJsonTree(DecomposeView + ".store_list", reply.GetSubJsonTree("store_list"));
            cb?.Invoke(reply);
        }), "id", id, "num", num);

    /// <summary>Returns how many more times an offer of the soul dust shop can be bought.</summary>
    public int GetDecomposeShopItemCurTimes(string id) =>
        Store.GetInt($"{DecomposeView}.store_list.{Row("decompose_store", id).GetInt("type")}.{id}.curNum");

    /// <summary>Requests the offers of the VIP shop.</summary>
    public void RequesetVIPShop(UIEventCallback? cb) => Request("ShopAction.vipStoreView", cb);

    public void BuyVipStore(string id, int num, UIEventCallback? cb) =>
        Request("ShopAction.buyVipStore", AddItemsThen(cb), "id", id, "num", num);

    private static void Request(string action, UIEventCallback? cb, params ReadOnlySpan<object?> form) =>
        GlobalManager.requestMgr.Request(action, JsonTree.Create(form), (_, _, _, reply) => cb?.Invoke(reply));

    /// <summary>
    /// Returns a callback that adds the purchased items to the bag and then calls <paramref name="cb"/>.
    /// </summary>
    private UIEventCallback AddItemsThen(UIEventCallback? cb) => reply =>
    {
        Items.FlowAddItem(reply.GetSubJsonTreeList("syncItem"));
        cb?.Invoke(reply);
    };
}
