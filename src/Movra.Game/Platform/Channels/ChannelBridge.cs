namespace Movra.Game;

/// <summary>
/// Base class of the channels that have a service on the phone. Implements the steps for signing in and paying that
/// these channels share, and handles the replies to a purchase.
/// </summary>
public abstract class ChannelBridge : SdkBridge, IChannelBridge
{
    // Errors in the result of a step. With "event_mode", the actual result arrives later, as an event.
    protected const string EventMode = "event_mode", StateError = "state_error";

    private static readonly string[] s_paymentKeys = ["currency_type", "price", "recharge_id", "diamond"];

    public static string paycb_url => Config.GetString("pay_cb_url");

    /// <summary>
    /// Whether the player is signed in to the service. Purchases are only sent to the service if he is.
    /// </summary>
    public bool isLogin
    {
        get => Session.IsSignedIn;
        protected set => Session.IsSignedIn = value;
    }

    protected bool IsReady => Session.IsReady;

    protected virtual ChannelSession Session { get; } = new();

    /// <summary>The order of the purchase in progress.</summary>
    protected JsonTree? m_payReq { get; set; }

    public virtual string GetLoginPlatformName() => "";

    public IEnumerator StartInitLogin(JsonTree ps)
    {
        if (!IsReady)
            Init();
        Session.IsReady = true;
        yield return null;
    }

    public IEnumerator StartExitGame()
    {
        exit();
        yield return null;
    }

    public abstract IEnumerator StartLogin(JsonTree req);

    public abstract IEnumerator StartLogout();

    public abstract IEnumerator StartPay(JsonTree order);

    public abstract void exit();

    [Callable]
    public void onLogout(string _)
    {
        isLogin = false;
        UpdateState.GoToLogin();
    }

    [Callable]
    public virtual void onPaySuccess(string msg)
    {
        if (m_payReq is not { } order)
            return;
        var payment = ParseReply(msg);
        foreach (var key in s_paymentKeys.Where(key => payment.GetString(key).Length > 0))
            order[key] = payment.GetString(key);
        Events.FireEvent("pay_on_success", order);
    }

    [Callable]
    public virtual void onPayFail(string msg) => Events.FireEvent("pay_on_fail", ParseReply(msg));

    /// <summary>
    /// Returns the result of a request whose reply arrives later as a message. On a desktop, which has no channel
    /// service, returns an error, so that the player doesn't wait in vain.
    /// </summary>
    protected static JsonTree GetPendingResult() =>
        CreateResult(Device is DesktopServices ? DesktopServices.NotAvailable : EventMode);

    protected static void AddBuyer(JsonTree order)
    {
        var lord = Lord!;
        order.Merge(JsonTree.Create(
            "pay_cb_url", paycb_url, "actor_uid", lord.uid, "actor_id", lord.id, "actor_name", lord.name,
            "actor_level", lord.level));
    }

    protected static void ReportSignedIn(JsonTree identity)
    {
        identity["error"] = "ok";
        Events.FireEvent("third_party_login_on_success", identity);
    }

    /// <summary>Prepares the channel. Called once, before the first login.</summary>
    protected abstract void Init();
}
