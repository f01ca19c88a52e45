using static Movra.Game.ConfigManager;

namespace Movra.Game;

// The shops' requests. Callbacks hear of successes only.
public partial class ZubShopController
{
    private const string DecomposeView = "resolveStoreView";
    private const int DailyDealTask = 46;

    private PropController Properties => Object.GetPropController();

    private ZubItemController Bag => Object.GetZubItemController();

    public void GetStoredValueInfo(UIEventCallback? cb) => Post("ShopAction.buyDiamondView", cb);

    public void GetHeroRaiseInfo(UIEventCallback? cb) => Post("ShopAction.heroDiamondView", cb);

    public void DailyDealView(UIEventCallback? cb) => Post("ShopAction.dailyDealView", cb);

    public void DailyDealRefresh(UIEventCallback? cb) => Post("ShopAction.dailyDealRefresh", cb);

    /// <param name="reduceItem">The "id" and "count" of what is paid from the bag; the reply doesn't name it.</param>
    public void DailyDealBuy(int buy_type, string id, JsonTree? reduceItem, UIEventCallback? cb) =>
        Post("ShopAction.dailyDealBuy", reply =>
        {
            if (reduceItem is { IsEmpty: false })
                Bag.RemoveItemData(reduceItem.GetString("id"), reduceItem.GetInt("count"));
            Bag.AddItemData(reply.GetSubJsonTree("item_list") ?? JsonTree.Empty, true);
            cb?.Invoke(reply);
            Object.GetZubActivityController().UpdateSevenDayTaskProgress(DailyDealTask, 1, true);
        }, "buy_type", buy_type, "id", id);

    public void GetMysteryStoreView(bool isRefresh, UIEventCallback? cb) =>
        Post("ShopAction.mysteryStoreView", cb, "refresh", isRefresh ? 1 : 0);

    public void BuyMysteryItems(int grid, UIEventCallback? cb) =>
        Post("ShopAction.buyMysteryItems", WithGains(cb), "grid", grid);

    public void GetDecomposeShopViewData(UIEventCallback? cb) => Post("ShopAction.resolveStoreView", reply =>
    {
        Properties.SetSubJsonTree(DecomposeView, reply);
        cb?.Invoke(reply);
    });

    /// <param name="item">Counts by item id.</param>
    public void DecomposeItem(JsonTree item, UIEventCallback? cb) => Post("ItemAction.resolveEquip", reply =>
    {
        cb?.Invoke(reply);
        UIMgr.instance.OnEvent("MysteryStoreShopUI", "UpdateResources");
        UIMgr.instance.ShowMessage("equipment_split_tip4");
    }, "item", item);

    public void DecomposeShopBuy(string id, int num, UIEventCallback? cb) =>
        Post("ShopAction.resolveStoreBuy", WithGains(reply =>
        {
            Properties.SetSubJsonTree(DecomposeView + ".store_list", reply.GetSubJsonTree("store_list"));
            cb?.Invoke(reply);
        }), "id", id, "num", num);

    /// <summary>How often an offer of the dust shop can still be bought.</summary>
    public int GetDecomposeShopItemCurTimes(string id) =>
        Properties.GetInt($"{DecomposeView}.store_list.{Row("decompose_store", id).GetInt("type")}.{id}.curNum");

    public void RequesetVIPShop(UIEventCallback? cb) => Post("ShopAction.vipStoreView", cb);

    public void BuyVipStore(string id, int num, UIEventCallback? cb) =>
        Post("ShopAction.buyVipStore", WithGains(cb), "id", id, "num", num);

    private static void Post(string action, UIEventCallback? cb, params ReadOnlySpan<object?> form) =>
        GlobalManager.requestMgr.Request(action, JsonTree.Create(form), (_, _, _, reply) => cb?.Invoke(reply));

    /// <summary>What was bought flies into the bag first.</summary>
    private UIEventCallback WithGains(UIEventCallback? cb) => reply =>
    {
        Bag.FlowAddItem(reply.GetSubJsonTreeList("syncItem"));
        cb?.Invoke(reply);
    };
}
