using System.Text;

namespace Movra.Game;

/// <summary>Signs in and pays through the game maker's own account platform.</summary>
public sealed class JpxPlatformAdapter : ILoginAdapter, IPayAdapter, IJpxPlatformListener
{
    private const string Platform = "pelmo";
    private const string SigningKeySetting = "pay_sign_key";

    private readonly JsonTree m_loginResult = new();

    /// <summary>
    /// The orders to which the platform hasn't replied yet, oldest first. It replies to them in this sequence.
    /// </summary>
    private readonly Queue<JsonTree> m_orders = [];

    /// <summary>The URL at which the platform's payment service confirms orders.</summary>
    public static string paycb_url => ResourceManager.serverConfig.GetString("pay_cb_url");

    private static EventController Events => GlobalManager.instance.eventService;

    public string GetLoginPlatformName() => Platform;

    public IEnumerator StartInitLogin(JsonTree ps)
    {
        InitStore();
        yield return null;
    }

    public void InitStore() => PriceTexts.Write("USD");

    public IEnumerator StartLogin(JsonTree req)
    {
        JpxLoginMgr.instance.StartLogin(this);
        yield return JsonTree.Create("error", "event_mode");
    }

    /// <summary>Lets the player bind an account to the game progress of an earlier identity.</summary>
    public void StartBind(string earlierUserID) => JpxLoginMgr.instance.StartBind(earlierUserID, this);

    public IEnumerator StartLogout()
    {
        yield return GlobalManager.instance.StartRoutine(JpxLoginMgr.instance.Logout());
        UpdateState.GoToLogin();
    }

    public void OnLoginReturn(string error, string userID, string token)
    {
        m_loginResult["error"] = error;
        if (error != "ok")
        {
            UIMgr.instance.ShowMessage(error);
            return;
        }
        if (JpxAccount.login_mode == JpxAccount.Guest && JpxAccount.login_d_uid.Length == 0)
            JpxAccount.login_d_uid = userID;
        m_loginResult["userID"] = userID;
        m_loginResult["token"] = token;
        m_loginResult["login_platform_id"] = Platform;
        m_loginResult["login_d_uid"] = JpxAccount.login_d_uid;
        Events.FireEvent("third_party_login_on_success", m_loginResult);
    }

    public IEnumerator StartPay(JsonTree order)
    {
        var error = "";
        // Pay within the callback and not after the loop below, so that the order isn't lost if the game ends right
        // afterwards.
        UIPlayMoney.AskToPay(order, isAgreed => error = isAgreed ? Pay(order) : "purchase_cancelled");
        while (error.Length == 0)
            yield return null;
        yield return JsonTree.Create("error", error);
    }

    /// <summary>
    /// Fires "pay_on_success" even after an error, because the verification of the order decides later whether it was
    /// paid.
    /// </summary>
    public void OnPayReturn(string userID, string error)
    {
        if (error != "ok")
            Log.Warning("the account platform refused a payment: " + error);
        if (m_orders.TryDequeue(out var order))
            Events.FireEvent("pay_on_success", order);
    }

    private string Pay(JsonTree order)
    {
        if (!order.GetBool("client_verify", true))
        {
            m_orders.Enqueue(order);
            JpxLoginMgr.instance.StartPay(
                JsonTree.Create("userdata", order.ToString(), "price", order.GetInt("price")), this);
        }
        else if (GetVerificationUrl(order) is { } url)
        {
            GlobalManager.main_actor!.GetPayController()
                .RequestServerVerification(order.GetString("c_order_id"), url);
        }
        else
        {
            Log.Error("payments can't be signed: the client configuration has no " + SigningKeySetting);
            return DesktopServices.NotAvailable;
        }
        return "event_mode";
    }

    /// <summary>
    /// Returns the URL at which the platform confirms an order; null without a signing key. The signature covers the
    /// values before they are URL-encoded.
    /// </summary>
    private static string? GetVerificationUrl(JsonTree order)
    {
        if (ResourceManager.clientConfig.GetString(SigningKeySetting) is not { Length: > 0 } key)
            return null;
        var (id, price, orderJson) = (order.GetString("c_order_id"), order.GetString("price"), order.ToString());
        var sign = XUtil.CalMD5(Encoding.UTF8.GetBytes(id + price + orderJson + key));
        return $"{paycb_url}?&orderId={XUtil.UrlEncode(id)}&price={XUtil.UrlEncode(price)}"
            + $"&callbackInfo={XUtil.UrlEncode(orderJson)}&sign={sign}";
    }
}
