/*
 * Runs a purchase as a chain of plug-in calls and the events that answer them. OnCreated starts
 * the connection; once billing is supported, the inventory query loads the prices and sets READY,
 * and only then does StartPay buy. A successful purchase is consumed, and the consumed purchase
 * goes to the game server through Verify. m_currentProduct spans this whole chain and blocks a
 * second purchase until EndPurchase clears it. Failed connections can set m_waitForRetry, which
 * SmartUpdate picks up.
 */
namespace Movra.Game;

/// <summary>
/// Sells through Google Play's billing. The plug-in describes a purchase as {productId, originalJson, signature}, and a
/// product as {productId, price, priceAmountMicros, priceCurrencyCode}.
/// </summary>
public sealed class GooglePayPrimeAdapter()
    : ReceiptPayAdapter<GooglePayPrimeAdapter>("MobileAction.androidExcPurchase", "purchaseJson", "purchaseJson")
{
    public const string Plugin = "billing";

    private const int Cancelled = -1005;
    private const float m_retryInterval = 5;

    private string m_error = "";
    private string m_currentProduct = "";
    private int m_initRetryCount;
    private double m_retryTime;
    private bool m_waitForRetry;
    private bool m_isDeviceSupported;

    public override IEnumerator StartPay(JsonTree req)
    {
        if (m_state != PAY_ADAPTER_STATE.READY && m_isDeviceSupported)
            LogError("billingNotSupported", m_error);
        // Without READY, the answer is NoConnection if billing support was reported and CantPay if
        // it wasn't. Purchase runs only in the last case, so a refused request never reaches the
        // store.
        yield return CreateResult(
            m_state != PAY_ADAPTER_STATE.READY ? m_isDeviceSupported ? NoConnection : CantPay
            : m_currentProduct.Length > 0 ? "msg_cantPay in purchasing"
            : Purchase(req.GetString("Android_id")));
    }

    public override void OnReInitPaySDK(XEvent xe)
    {
        base.OnReInitPaySDK(xe);
        // Restarts the count, so that the report after a successful connection covers only the
        // retries since this call.
        m_initRetryCount = 0;
        Reconnect();
    }

    [Callable]
    public void billingSupportedEvent(string _)
    {
        m_isDeviceSupported = true;
        Device.Call(Plugin, "queryInventory", StorePrices.GetProductIds("Android_id"));
    }

    [Callable]
    public void billingNotSupportedEvent(string error)
    {
        Log.Info("billingNotSupportedEvent: " + error);
        (m_error, m_state) = (error, PAY_ADAPTER_STATE.INIT_ERROR);
        // Errors without this text ask SmartUpdate for a retry. The |= keeps a retry that is
        // already waiting, even if this error asks for none.
        m_waitForRetry |= !error.Contains("response: 3:Billing Unavailable", StringComparison.Ordinal);
    }

    /// <param name="text">JSON with the lists "purchases" and "products".</param>
    [Callable]
    public void queryInventorySucceededEvent(string text)
    {
        var inventory = ParseReply(text);
        // Finishes purchases that were paid but not consumed, for example because the game was
        // closed in between. Before sign-in they wait for main_player_create.
        RunWhenSignedIn(() => inventory.GetSubJsonTreeList("purchases").ForEach(Consume));
        foreach (var product in inventory.GetSubJsonTreeList("products"))
            StorePrices.Update(
                product.GetString("productId"), product.GetString("price"), product.GetInt64("priceAmountMicros"),
                product.GetString("priceCurrencyCode"));
        m_state = PAY_ADAPTER_STATE.READY;
        if (m_initRetryCount > 0)
            ErrorReport.SendExceptionToServer(
                new IOException("googlepay init success, retry count:" + m_initRetryCount), null, false);
        Log.Info("init store ok");
    }

    [Callable]
    public void queryInventoryFailedEvent(string error)
    {
        Log.Info("queryInventoryFailedEvent: " + error);
        m_waitForRetry |= m_isDeviceSupported;
    }

    [Callable]
    public void purchaseCompleteAwaitingVerificationEvent(string _) =>
        Log.Info("purchaseCompleteAwaitingVerificationEvent");

    [Callable]
    public void purchaseSucceededEvent(string text)
    {
        var purchase = ParseReply(text);
        Report("purchase success", "productID", purchase.GetString("productId"));
        // Doesn't end the purchase yet: the loading screen and the block on new purchases stay
        // until the server replies or consuming fails.
        RunWhenSignedIn(() => Consume(purchase));
    }

    /// <param name="text">JSON with the "error" and the store's "response" code.</param>
    [Callable]
    public void purchaseFailedEvent(string text)
    {
        var failure = ParseReply(text);
        EndPurchase();
        // A cancelled purchase, response -1005, ends silently; other codes are reported and
        // logged.
        if (failure.GetInt("response") != Cancelled)
            ReportFailure("purchase failed", failure.GetString("error"));
    }

    [Callable]
    public void consumePurchaseSucceededEvent(string text)
    {
        var purchase = ParseReply(text);
        Report("consume success", "productID", purchase.GetString("productId"));
        // Ends the purchase whether or not the server has settled it, because an unsettled record
        // stays saved and ReplacementOrder can send it again.
        Verify(CreateRecord(purchase), purchase.GetString("productId"), _ => EndPurchase());
    }

    [Callable]
    public void consumePurchaseFailedEvent(string error)
    {
        EndPurchase();
        ReportFailure("consume failed", error);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Connect();
        m_waitInterval = 1;
        StartSmartUpdate();
    }

    protected override void SmartUpdate()
    {
        // With the interval of 5, a retry at time 100 allows the next one only after 105. Outside
        // CtoCityState the flag stays set, so the retry is postponed, not dropped.
        if (!m_waitForRetry || Time.RealNow - m_retryTime <= m_retryInterval
            || GlobalManager.instance.currentState is not CtoCityState)
            return;
        (m_waitForRetry, m_retryTime) = (false, Time.RealNow);
        // Also counts the retry for queryInventorySucceededEvent; removing the log would lose the
        // count.
        Log.Info($"try init google pay again:{++m_initRetryCount}");
        Reconnect();
    }

    private static JsonTree CreateRecord(JsonTree purchase) =>
        JsonTree.Create("signature", purchase.GetString("signature"), "data",
            ParseReply(purchase.GetString("originalJson")));

    private static void ReportFailure(string what, string error)
    {
        Report(what, "error", error);
        LogError(what, error);
    }

    private void Connect()
    {
        // Refuses payments until the inventory has been loaded again.
        m_state = PAY_ADAPTER_STATE.NOT_INITED;
        Device.Call(Plugin, "init", Config.GetString("google_public_key"));
        Device.Call(Plugin, "enableLogging", $"{Config.GetBool("debug")}");
    }

    private void Reconnect()
    {
        Device.Call(Plugin, "unbindService");
        Connect();
    }

    private string Purchase(string product)
    {
        m_currentProduct = product;
        Report("start purchase", "productID", product);
        UINetworkLoading.Show("");
        Device.Call(Plugin, "purchaseProduct", product, Lord!.uid, "");
        return EventMode;
    }

    /// <summary>Saves a purchase before the store consumes it, because the store forgets consumed purchases.</summary>
    private void Consume(JsonTree purchase)
    {
        SaveRecord(CreateRecord(purchase));
        Report("start consume", "productID", purchase.GetString("productId"));
        Device.Call(Plugin, "consumeProduct", purchase.GetString("productId"));
    }

    private void EndPurchase()
    {
        UINetworkLoading.Hide("");
        m_currentProduct = "";
    }
}
