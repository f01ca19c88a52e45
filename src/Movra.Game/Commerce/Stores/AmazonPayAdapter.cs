namespace Movra.Game;

/// <summary>
/// Sells through the Amazon Appstore. Reports each purchase as fulfilled once the game server has processed it.
/// </summary>
public sealed class AmazonPayAdapter()
    : ReceiptPayAdapter<AmazonPayAdapter>("MobileAction.AmazonExcPurchase", "info", "amazonPurchaseJson")
{
    public const string Plugin = "amazon_iap";

    private const string ProductColumn = "amazon_id", Successful = "SUCCESSFUL";

    /// <summary>The pack that was last ordered for each product, because several packs may share a product.</summary>
    private readonly Dictionary<string, string> m_lastOrderedPacks = [];

    public override IEnumerator StartPay(JsonTree req)
    {
        if (m_state == PAY_ADAPTER_STATE.READY)
        {
            m_lastOrderedPacks[req.GetString(ProductColumn)] = req.GetString("recharge_id");
            Device.Call(Plugin, "Purchase", req.GetString(ProductColumn));
        }
        yield return CreateResult(m_state == PAY_ADAPTER_STATE.READY ? EventMode : "not_inited");
    }

    [Callable]
    public void GetUserDataResponse(string text) =>
        Log.Info("amazon user data: " + ParseReply(text).GetString("status"));

    [Callable]
    public void GetProductDataResponse(string text)
    {
        if (ParseReply(text) is not { } answer || answer.GetString("status") != Successful)
            return;
        foreach (var product in answer.GetSubJsonTreeList("products"))
            StorePrices.UpdatePriceText(ProductColumn, product.GetString("sku"), product.GetString("price"));
        m_state = PAY_ADAPTER_STATE.READY;
    }

    /// <summary>Called with the purchases that earlier sessions left unfulfilled.</summary>
    [Callable]
    public void GetPurchaseUpdatesResponse(string text)
    {
        var updates = ParseReply(text);
        foreach (var receipt in updates.GetSubJsonTreeList("receipts"))
            VerifyPurchase(JsonTree.Create(
                "requestId", updates.GetString("requestId"), "amazonUserData", updates.GetSubJsonTree("amazonUserData"),
                "purchaseReceipt", receipt, "status", Successful), isNew: false);
    }

    [Callable]
    public void PurchaseResponse(string text)
    {
        if (ParseReply(text) is var answer && answer.GetString("status") == Successful)
            VerifyPurchase(answer, isNew: true);
        else
            Log.Info("purchase fail:" + answer.GetString("status"));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Device.Call(Plugin, "GetUserData");
        Device.Call(Plugin, "GetPurchaseUpdates", "true");
        Device.Call(Plugin, "GetProductData", [.. StorePrices.GetProductIds(ProductColumn).Distinct()]);
    }

    private void VerifyPurchase(JsonTree purchase, bool isNew)
    {
        var product = purchase.GetString("purchaseReceipt.sku");
        var packs = ConfigManager.Table("payment_pc_h5");
        var pack = m_lastOrderedPacks.GetValueOrDefault(product)
            ?? packs.GetKeys().Find(id => packs.GetString($"{id}.{ProductColumn}") == product) ?? "";
        purchase["itemId"] = pack;
        Verify(purchase, isNew ? pack : null, isSettled =>
        {
            if (isSettled)
                Device.Call(Plugin, "NotifyFulfillment", purchase.GetString("purchaseReceipt.receiptId"), "FULFILLED");
        });
    }
}
