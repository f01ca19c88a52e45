namespace Movra.Game;

/// <summary>
/// Manages the player's purchase orders. An order is a copy of the pack's row with a "client_status". The player pays
/// at a store, and some stores then require a verification. After that, the game server is polled, because only it
/// delivers the goods.
/// </summary>
public partial class PayController : XActorBehaviour
{
    private const string OrderId = "c_order_id";
    private const string Status = "client_status";
    private const string VerificationUrl = "get_req";
    private const string Verifying = "wait_verify";
    private const string Polling = "poll_server";
    private const string Paid = "pay_ok";
    private const string Failed = "pay_fail";
    private const string PaySuccess = "pay_on_success";
    private const string OrderCountKey = "order_count";

    private readonly OrderedDictionary<string, JsonTree> m_orderMap = [];
    private PlayerLocalStorageController m_localStorage = null!;

    private static EventController Events => GlobalManager.instance.eventService;

    /// <summary>
    /// Returns a pack's price as text: the store's own text if there is one, else the pack's "unit" and number.
    /// </summary>
    public static string GetPrice(PaymentPriceType type, JsonTree pack) =>
        pack.GetString("show_" + type) is { Length: > 0 } text ? text
        : pack.GetString(type.ToString()) is { Length: > 0 } number ? pack.GetString("unit") + number
        : "";

    public JsonTree? GetOrder(string c_order_id) => m_orderMap.GetValueOrDefault(c_order_id);

    /// <summary>Starts the payment for a pack.</summary>
    /// <param name="sku">A copy of the pack's row, with the row's key as "recharge_id". It becomes the order.</param>
    public void RequestPay(JsonTree sku)
    {
        if (sku.GetString("recharge_id").Length == 0)
            GlobalManager.LogException(new ArgumentException("Recharge Error Skip SDK Purchase"));
        else if (UserPlatformMgr.instance.currentPayAdapter is { } adapter)
            StartRoutine(Purchase(adapter, is_pelmo_server ? CreateOrder(sku) : sku));
        else
            UIMgr.instance.ShowMessage("s_recharge_not_open");
    }

    /// <summary>Verifies an order at a URL. Repeats the request until there is a reply, even after a restart.</summary>
    /// <param name="get_req">The URL that verifies the order.</param>
    public void RequestServerVerification(string c_order_id, string get_req)
    {
        if (GetOrder(c_order_id) is not { } order)
        {
            Log.Error("invalid order " + c_order_id);
            return;
        }
        Log.Info("RequestServerVerification " + c_order_id);
        order[VerificationUrl] = get_req;
        order["order_day"] = DeviceClock.Now.DayOfYear;
        StartVerify(order);
        SaveOrders();
    }

    /// <summary>Saves the orders that are still being verified, so that they survive a restart.</summary>
    public void SaveOrders()
    {
        var count = 0;
        foreach (var order in OrdersIn(Verifying))
        {
            // The URL is signed, so it is stored with the secrets. Secrets are saved first, because an order is useless
            // without its URL.
            var saved = order.Clone();
            saved.Remove(VerificationUrl);
            SecretStore.Current.SetString(GetUrlKey(order), order.GetString(VerificationUrl));
            m_localStorage.SetString(GetOrderKey(count++), saved.ToString());
        }
        SecretStore.Current.Save();
        m_localStorage.SetInt(OrderCountKey, count);
        m_localStorage.Save();
    }

    public void RestoreOrders()
    {
        for (var i = 0; i < m_localStorage.GetInt(OrderCountKey); i++)
        {
            if (JsonTree.Parse(m_localStorage.GetString(GetOrderKey(i))) is not { IsEmpty: false } order)
                continue;
            Log.Info("restore pending order " + order.GetString(OrderId));
            order[VerificationUrl] =
                GetCurrentUrl(SecretStore.Current.GetString(GetUrlKey(order), order.GetString(VerificationUrl)));
            m_orderMap[order.GetString(OrderId)] = order;
            StartVerify(order);
        }
    }

    /// <summary>Updates an order according to the result of the payment, and shows any error.</summary>
    internal static void HandleResult(JsonTree order, string status)
    {
        Log.Info("purchase over " + status);
        if (status == "ok")
            StartPoll(order);
        else if (status is "purchase_cancelled" or WebPayment.NoPaymentPage)
            order[Status] = Failed;
        if (status is not ("ok" or "purchase_cancelled" or "event_mode" or ""))
            UIMgr.instance.ShowMessage(status);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_localStorage = Object.Need<PlayerLocalStorageController>();
        RestoreOrders();
        StartRoutine(ProcessOrders());
        Events.SetEventListener(PaySuccess, this, OnClientPaySuccess);
        if (is_pelmo_server)
            Object.GetComponent<SyncController>()?.SetQuickSyncListener(this, OnWebOrders);
    }

    private static string GetOrderKey(int index) => "order_" + index.ToString(CultureInfo.InvariantCulture);

    private static string GetUrlKey(JsonTree order) => "order_address_" + order.GetString(OrderId);

    private List<JsonTree> OrdersIn(string status) =>
        [.. m_orderMap.Values.Where(order => order.GetString(Status) == status)];

    /// <returns>The order's new id.</returns>
    private string AddOrder(JsonTree order)
    {
        var id = $"{Object.GetMainActorController().uid}_{LocalUIDGenerator.NextUID()}";
        order[OrderId] = id;
        order[Status] = "request";
        m_orderMap[id] = order;
        Log.Info("add order " + id);
        return id;
    }

    private IEnumerator Purchase(IPayAdapter adapter, JsonTree order)
    {
        AddOrder(order);
        Log.Info("start purchase " + order.GetString("recharge_id"));
        var payment = this.StartStepRoutine<JsonTree>(adapter.StartPay(order));
        yield return payment.routineHandle;
        HandleResult(order, payment.Value?.GetString("error") ?? "");
    }

    private void OnClientPaySuccess(XEvent e)
    {
        if (GetOrder(e.ps.GetString(OrderId)) is { } order)
            StartPoll(order);
        else
            Log.Info("order not found !" + e.ps.GetString(OrderId));
    }
}
