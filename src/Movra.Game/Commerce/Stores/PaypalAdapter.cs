namespace Movra.Game;

/// <summary>
/// Pays on the operator's PayPal page. Also implements the login interface, but can't sign players in.
/// </summary>
public sealed class PaypalAdapter : StorePayAdapter<PaypalAdapter>, ILoginAdapter
{
    /// <summary>
    /// Opens the page within the game instead of the browser. Only used if the region's settings turn off the system
    /// browser.
    /// </summary>
    public Action<string>? __StartPayView { get; set; }

    public string GetLoginPlatformName() => "paypal";

    public IEnumerator StartInitLogin(JsonTree ps)
    {
        m_state = PAY_ADAPTER_STATE.READY;
        yield return null;
    }

    public IEnumerator StartLogin(JsonTree req)
    {
        Log.Info("not support now");
        yield return CreateResult(m_state == PAY_ADAPTER_STATE.READY ? EventMode : "initing");
    }

    public IEnumerator StartLogout() => new JpxPlatformAdapter().StartLogout();

    public override IEnumerator StartPay(JsonTree req)
    {
        var page = Config.GetString("paypal_pay_page");
        var orderInfo = JsonTree.Create(
            "actor_uid", req.GetString("actor_uid"), "c_order_id", req.GetString("c_order_id"),
            "recharge_id", req.GetString("recharge_id"));
        var openPage = Config.GetBool("use_system_browser", true) ? null : __StartPayView;
        if (page.Length == 0)
            Log.Warning("pay_page is null!");
        var isOpen = page.Length > 0
            && WebPayment.Open($"{page}?info={WebPayment.Encode(orderInfo.ToString())}", req, openPage);
        yield return CreateResult(isOpen ? EventMode : WebPayment.NoPaymentPage);
    }
}
