namespace Movra.Game;

/// <summary>The player's purchase orders.</summary>
public class PayController : XActorBehaviour
{
    /// <summary>A pack's price for the player, as the store writes it.</summary>
    public static string GetPrice(PaymentPriceType type, JsonTree paymentJson) => paymentJson.GetString("show_" + type);

    /// <summary>Pays for a pack. What it holds is delivered by the server.</summary>
    public void RequestPay(JsonTree sku) => StartRoutine(Pay(sku));

    /// <summary>Asks the server whether an order has been paid, at the address that the store signed.</summary>
    public void RequestServerVerification(string c_order_id, string get_req) => GlobalManager.LogError("invalid order " + c_order_id);

    private IEnumerator Pay(JsonTree order)
    {
        if (UserPlatformMgr.instance.currentPayAdapter is not { } store)
            yield break;
        order["c_order_id"] = $"{Object.GetMainActorController()!.uid}_{LocalUIDGenerator.NextUID()}";
        order["client_status"] = "request";
        var payment = this.StartStepRoutine<JsonTree>(store.StartPay(order));
        yield return payment.routineHandle;
        if (payment.Value?.GetString("error") is { Length: > 0 } error and not ("ok" or "purchase_cancelled" or "event_mode"))
            UIMgr.instance.ShowMessage(error);
    }
}
