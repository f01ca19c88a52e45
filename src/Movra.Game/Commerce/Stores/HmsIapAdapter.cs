/*
 * Connects in OnCreated: a successful init asks for the product details, whose reply updates the
 * prices, requests the purchases the player still owns and sets READY. New and still owned
 * purchases then take the same path: Consume saves a record and asks the store to consume the
 * purchase, and the store's reply goes through Verify to the game server. m_consumedRecords links
 * the two steps, so that the final record can replace the first one.
 */
namespace Movra.Game;

/// <summary>Sells through Huawei's in-app purchase.</summary>
public sealed class HmsIapAdapter()
    : ReceiptPayAdapter<HmsIapAdapter>("MobileAction.HuaWeiExcPurchase", "info", "purchaseJson")
{
    public const string Plugin = "com.android.hmslib.HmsIAPPlugin";

    private const string Cancelled = "60000";

    /// <summary>The saved records of purchases that the store is consuming, by product.</summary>
    private readonly Dictionary<string, string> m_consumedRecords = [];

    private bool m_isDeviceSupported;

    private static string LogPath => Path.Combine(DeviceInfo.Current.DataFolder, "hmsLogFile.txt");

    public override IEnumerator StartPay(JsonTree req)
    {
        if (m_state == PAY_ADAPTER_STATE.READY)
            Device.Call(Plugin, "PurchaseIntentReq", req.GetString("Android_id"), Lord!.uid);
        // Without READY, the answer is NoConnection if init succeeded and CantPay if it didn't.
        yield return CreateResult(
            m_state == PAY_ADAPTER_STATE.READY ? EventMode : m_isDeviceSupported ? NoConnection : CantPay);
    }

    [Callable]
    public void HmsIapInitSuccessCallback(string _)
    {
        m_isDeviceSupported = true;
        Device.Call(Plugin, "ObtainProductInfo", StorePrices.GetProductIds("Android_id"));
    }

    [Callable]
    public void HmsIapNotSupportCallback(string error)
    {
        Log.Info("huawei store not support " + error);
        m_isDeviceSupported = false;
        m_state = PAY_ADAPTER_STATE.INIT_ERROR;
    }

    [Callable]
    public void HmsIapObtainProductInfoSuccessCallback(string text)
    {
        foreach (var product in ParseEntries(text).Select(HuaweiSkuInfo.FromJson))
            StorePrices.Update(product.ProductId, product.Price, product.MicrosPrice, product.Currency);
        Device.Call(Plugin, "ObtainOwnedPurchases");
        m_state = PAY_ADAPTER_STATE.READY;
        Log.Info("init store ok");
    }

    [Callable]
    public void HmsIapObtainProductInfoFailCallback(string error) => Log.Info("ObtainProductInfo fail: " + error);

    /// <summary>
    /// Picks up purchases that were paid but not consumed. Before sign-in they wait, since records
    /// are saved per player.
    /// </summary>
    [Callable]
    public void HmsIapObtainOwnedPurchaseSuccessCallback(string text) =>
        RunWhenSignedIn(() => ParseEntries(text).ForEach(Consume));

    [Callable]
    public void HmsIapObtainOwnedPurchaseFailCallback(string error) =>
        Log.Error("HmsIapObtainOwnedPurchaseFailCallback " + error);

    [Callable]
    public void HmsIapPaySuccessCallback(string text) => RunWhenSignedIn(() => Consume(ParseReply(text)));

    [Callable]
    public void HmsIapPayFailCallback(string code)
    {
        Log.Info("purchaseFailedEvent: " + code);
        // Code 60000 means the player cancelled, so it isn't logged as an error.
        if (code != Cancelled)
            LogError("hms purchase failed", code);
    }

    [Callable]
    public void HmsIapConsumeSuccessCallback(string text)
    {
        var record = ParseReply(text);
        // Turns the nested JSON text into an object, so that the product id can be read by its
        // path and the format matches the record from Consume.
        record["ConsumePurchaseData"] = ParseReply(record.GetString("ConsumePurchaseData"));
        var product = record.GetString("ConsumePurchaseData.productId");
        Verify(record, product);
        // Verify has already saved the new record, so deleting the old one leaves no gap. If both
        // texts are equal, they are one saved entry, which must stay until the server has settled
        // it. Without a player, Verify waits and the old record is kept.
        if (Lord != null && m_consumedRecords.Remove(product, out var savedRecord) && savedRecord != Encode(record))
            DeleteRecord(savedRecord);
        // Logs only the product, because the full record is a receipt.
        IgnoreFileErrors(() => File.AppendAllText(LogPath, "HmsIapConsumeSuccessCallback:" + product));
    }

    [Callable]
    public void consumePurchaseFailedEvent(string error)
    {
        Report("consume failed", "error", error);
        LogError("consume failed", error);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Starts each run with a new log.
        IgnoreFileErrors(static () => File.Delete(LogPath));
        Device.Call(Plugin, "Init");
    }

    /// <summary>
    /// Keeps only the values that are objects and skips the others.
    /// </summary>
    private static List<JsonTree> ParseEntries(string text) =>
        [.. ParseReply(text).Select(entry => entry.Value).OfType<JsonTree>()];

    private static void IgnoreFileErrors(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Info(e.Message);
        }
    }

    /// <summary>
    /// Saves a purchase before the store consumes it, because the store forgets consumed purchases. The saved record
    /// already has the format of a consumed purchase.
    /// </summary>
    private void Consume(JsonTree purchase)
    {
        // Works on a clone, so that the caller's purchase keeps its PurchaseData.
        var (record, data) = (purchase.Clone(), purchase.GetString("PurchaseData"));
        record.Remove("PurchaseData");
        record["ConsumePurchaseData"] = ParseReply(data);
        m_consumedRecords[record.GetString("ConsumePurchaseData.productId")] = SaveRecord(record);
        // The store gets the purchase data as its original text, not the parsed object.
        Device.Call(Plugin, "ConsumeOwnedPurchaseReq", data);
    }
}
