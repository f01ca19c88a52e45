namespace Movra.Game;

// Handles orders in editions of the game that use a separate payment server instead of the game server.
public partial class PayController
{
    /// <summary>Whether a separate payment server handles the orders.</summary>
    public bool is_pelmo_server { get; protected set; } = true;

    private static string UserId => GlobalManager.instance.userInfo.GetString("userID");

    /// <summary>Creates an order for a purchase that doesn't have one yet, and verifies it.</summary>
    /// <param name="get_req">The URL that verifies the order.</param>
    public void RequestServerVerification(JsonTree purchase, string get_req)
    {
        var id = purchase.GetString("recharge_id");
        if ((ConfigManager.GetConfig("recharge", id) ?? GetSkuCfgByTag(id)) is { } row)
            RequestServerVerification(AddOrder(CreateBasicOrder(row)), get_req);
        else
            Log.Error("unknown recharge id:" + id);
    }

    /// <summary>Adds an order that was paid on a web page, and starts polling the server for its result.</summary>
    public void AddWebOrder(JsonTree order)
    {
        if (order.GetString(OrderId).Length == 0)
            order[OrderId] = order.GetString("order_id");
        if (m_orderMap.TryAdd(order.GetString(OrderId), order))
            StartPoll(order);
        else
            Log.Info(order.GetString(OrderId) + " exist!");
    }

    private static void ReportPaidOrder(JsonTree paid)
    {
        if (UserPlatformMgr.IsTestAccount(UserId))
            return;
        Events.FireEvent("pay_server_ok", paid);
        Events.FireEvent("onRechargeLimitHero", paid);
    }

    private JsonTree CreateBasicOrder(JsonTree pack) => JsonTree.Create(
        "userID", UserId, "recharge_id", pack.GetString("id"), "price", pack.GetFloat("price"),
        "diamond", pack.GetInt("diamond"), "tag", pack.GetString("tag"),
        "currency_type", pack.GetString("currency_type"), "actor_uid", Store.GetString("uid"),
        "actor_name", Store.GetString("name"), "nation_id", Object.GetMainActorController().nation_id,
        "name", Localization.Get(pack.GetString("name")), "os", Environment.OSVersion.Platform.ToString());

    private JsonTree CreateOrder(JsonTree pack)
    {
        var order = CreateBasicOrder(pack);
        order["publisher"] = UserPlatformMgr.publisherName;
        order["channel"] = ResourceManager.clientConfig.GetString("channel");
        order["gift_package_id"] = pack.GetString("gift_package_id");
        return order;
    }

    private void OnWebOrders(XEvent e) => e.ps.GetSubJsonTreeList("web_order").ForEach(AddWebOrder);

    private void ShowRewards(List<JsonTree> rewards)
    {
        var priced = rewards.FindAll(static reward => reward.GetString("currency_type").Length > 0);
        (priced.Count > 0 ? priced : OrdersIn(Paid)).ForEach(ReportPaidOrder);
        foreach (var reward in rewards)
            UIFlowTip.FlowGetRewards(Vector3.Zero, reward);
    }
}
