/*
 * Sends an order to the payment dialog and reports its outcome by event. StartPay builds the
 * purchase and returns "event_mode"; HandleResult later fires "pay_on_success" with the order or
 * "pay_on_fail" with the error. Both use GetPageUrl, which needs "pay_page" in the server
 * configuration.
 */
namespace Movra.Game;

public partial class FBAdapter
{
    private const double MaxRequestNumber = 1e15;

    public IEnumerator StartPay(JsonTree order)
    {
        if (ResourceManager.serverConfig.GetString("pay_page").Length == 0)
        {
            Log.Error("pay_page is null!");
            yield break;
        }
        var packId = order.GetString("recharge_id");
        // "F0" writes a whole number without an exponent: a draw of 0.5 gives 500000000000000.
        var randomNumber = Math.Round(GlobalManager.random.NextDouble() * MaxRequestNumber).ToString("F0",
            CultureInfo.InvariantCulture);
        // Pack "12" in world "3" with the number 500 gives "12t3w500"; the random end tells
        // repeated purchases apart.
        var request = $"{packId}t{order.GetString("world")}w{randomNumber}";
        Log.Info("request id:" + request);
        var purchase = JsonTree.Create(
            "product",
            GetPageUrl("ShopAction.vorlanog", "access_token", ClientToken ?? "", "pid", packId, "v", "2017082201"),
            "action", "purchaseitem", "quantity", 1, "request_id", request);
        // Each callback keeps its own order, because several payment dialogs may be open at once.
        Services.Request(Service, "Pay", purchase.ToString(), (error, answer) => HandleResult(order, error, answer));
        yield return JsonTree.Create("error", "event_mode");
    }

    private static void HandleResult(JsonTree order, string error, string answer)
    {
        var result = JsonTree.Parse(answer) ?? JsonTree.Empty;
        if (error.Length > 0)
            Log.Info("error:" + error);
        // The answer decides, not the error text. A payment id at either level makes the success
        // event wait for the payment page's reply; a status alone fires it at once. An unreadable
        // answer has neither and fails.
        if (result.GetString("payment_id").Length > 0 || result.GetString("response.payment_id").Length > 0)
        {
            var pageUrl = GetPageUrl(
                "FacebookOGAction.realtimeupdatesLocal",
                "request_s", result.GetString("signed_request"), "access_token", ClientToken ?? "");
            GlobalManager.instance.http.Get(pageUrl, (_, netError, _) =>
            {
                Log.Info("net_error:" + netError);
                Events.FireEvent("pay_on_success", order);
            });
        }
        else if (IsDone(result.GetString("status")) || IsDone(result.GetString("response.status")))
        {
            Events.FireEvent("pay_on_success", order);
        }
        else
        {
            Log.Info("payonFail=" + error);
            Events.FireEvent("pay_on_fail", JsonTree.Create("error", error));
        }

        static bool IsDone(string status) => status is "completed" or "initiated";
    }

    /// <summary>Returns the URL of an action on the game server's payment page.</summary>
    private static string GetPageUrl(string method, params ReadOnlySpan<string> query)
    {
        // The query alternates names and values, so its length must be even. Only values are
        // encoded: "pid", "a b" adds one pid parameter with the space escaped.
        var url = $"{ResourceManager.serverConfig.GetString("pay_page")}proxy.php?method={method}";
        for (var i = 0; i < query.Length; i += 2)
            url += $"&{query[i]}={XUtil.UrlEncode(query[i + 1])}";
        return url;
    }
}
