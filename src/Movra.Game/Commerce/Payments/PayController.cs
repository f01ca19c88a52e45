namespace Movra.Game;

/// <summary>
/// The player's purchase orders. An order is the pack's row with a "client_status": it is requested at the store,
/// verified where the store asks for that, and polled at the game server, which alone delivers.
/// </summary>
public partial class PayController : XActorBehaviour
{
    private const string OrderId = "c_order_id";
    private const string Status = "client_status";
    private const string Address = "get_req";
    private const string Verifying = "wait_verify";
    private const string Polling = "poll_server";
    private const string Paid = "pay_ok";
    private const string Failed = "pay_fail";
    private const string PaySuccess = "pay_on_success";
    private const string SavedCount = "order_count";

    private readonly OrderedDictionary<string, JsonTree> m_orderMap = [];
    private PlayerLocalStorageController m_localStorage = null!;

    private static EventController Events => GlobalManager.instance.eventService;

    /// <summary>A pack's price for the player: as the store writes it, else the number after its "unit".</summary>
    public static string GetPrice(PaymentPriceType type, JsonTree paymentJson) =>
        paymentJson.GetString("show_" + type) is { Length: > 0 } text ? text
        : paymentJson.GetString(type.ToString()) is { Length: > 0 } number ? paymentJson.GetString("unit") + number
        : "";

    public JsonTree? GetOrder(string c_order_id) => m_orderMap.GetValueOrDefault(c_order_id);

    /// <summary>Pays for a pack.</summary>
    /// <param name="sku">A copy of its row with the row's key as "recharge_id"; it becomes the order.</param>
    public void RequestPay(JsonTree sku)
    {
        if (sku.GetString("recharge_id").Length == 0)
            GlobalManager.LogException(new ArgumentException("Recharge Error Skip SDK Purchase"));
        else if (UserPlatformMgr.instance.currentPayAdapter is { } store)
            StartRoutine(Purchase(store, is_pelmo_server ? NewOwnOrder(sku) : sku));
        else
            UIMgr.instance.ShowMessage("s_recharge_not_open");
    }

    /// <summary>Asks at an address whether an order has been paid, until that answers; also after a restart.</summary>
    public void RequestServerVerification(string c_order_id, string get_req)
    {
        if (GetOrder(c_order_id) is not { } order)
        {
            Log.Error("invalid order " + c_order_id);
            return;
        }
        Log.Info("RequestServerVerification " + c_order_id);
        order[Address] = get_req;
        order["order_day"] = DeviceClock.Now.DayOfYear;
        StartVerify(order);
        SaveOrders();
    }

    /// <summary>Keeps the orders of which the server may not know yet.</summary>
    public void SaveOrders()
    {
        var count = 0;
        foreach (var order in OrdersIn(Verifying))
        {
            // The address is signed, so it is kept among the secrets; they are written first, as an order is useless
            // without it.
            var saved = order.Clone();
            saved.Remove(Address);
            SecretStore.Current.SetString(SavedAddress(order), order.GetString(Address));
            m_localStorage.SetString(SavedOrder(count++), saved.ToString());
        }
        SecretStore.Current.Save();
        m_localStorage.SetInt(SavedCount, count);
        m_localStorage.Save();
    }

    public void RestoreOrders()
    {
        for (var i = 0; i < m_localStorage.GetInt(SavedCount); i++)
        {
            if (JsonTree.Parse(m_localStorage.GetString(SavedOrder(i))) is not { IsEmpty: false } order)
                continue;
            Log.Info("restore pending order " + order.GetString(OrderId));
            order[Address] = WhereItIsNow(SecretStore.Current.GetString(SavedAddress(order), order.GetString(Address)));
            m_orderMap[order.GetString(OrderId)] = order;
            StartVerify(order);
        }
    }

    /// <summary>Goes on with an order as its store has answered.</summary>
    internal static void TakeResult(JsonTree order, string error)
    {
        Log.Info("purchase over " + error);
        if (error == "ok")
            StartPoll(order);
        else if (error is "purchase_cancelled" or WebPayment.NotOpen)
            order[Status] = Failed;
        if (error is not ("ok" or "purchase_cancelled" or "event_mode" or ""))
            UIMgr.instance.ShowMessage(error);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_localStorage = Object.Need<PlayerLocalStorageController>();
        RestoreOrders();
        StartRoutine(ServeOrders());
        Events.SetEventListener(PaySuccess, this, OnClientPaySuccess);
        if (is_pelmo_server)
            Object.GetComponent<SyncController>()?.SetQuickSyncListener(this, OnWebOrders);
    }

    private static string SavedOrder(int index) => "order_" + index.ToString(CultureInfo.InvariantCulture);

    private static string SavedAddress(JsonTree order) => "order_address_" + order.GetString(OrderId);

    private List<JsonTree> OrdersIn(string status) =>
        [.. m_orderMap.Values.Where(order => order.GetString(Status) == status)];

    /// <returns>The order's new id.</returns>
    private string Add(JsonTree order)
    {
        var id = $"{Object.GetMainActorController().uid}_{LocalUIDGenerator.NextUID()}";
        order[OrderId] = id;
        order[Status] = "request";
        m_orderMap[id] = order;
        Log.Info("add order " + id);
        return id;
    }

    private IEnumerator Purchase(IPayAdapter store, JsonTree order)
    {
        Add(order);
        Log.Info("start purchase " + order.GetString("recharge_id"));
        var payment = this.StartStepRoutine<JsonTree>(store.StartPay(order));
        yield return payment.routineHandle;
        TakeResult(order, payment.Value?.GetString("error") ?? "");
    }

    private void OnClientPaySuccess(XEvent e)
    {
        if (GetOrder(e.ps.GetString(OrderId)) is { } order)
            StartPoll(order);
        else
            Log.Info("order not found !" + e.ps.GetString(OrderId));
    }
}
