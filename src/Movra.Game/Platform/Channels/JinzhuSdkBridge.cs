/*
 * Answers sign-in and payment requests in two stages. StartLogin and StartPay yield "event_mode"
 * at once, and the outcome follows when OnLoginReturn or OnPayReturn fires an event. The order is
 * kept in m_order between StartPay and OnPayReturn, so StartPay has to run first.
 */
namespace Movra.Game;

/// <summary>
/// A channel without a service on the phone. Players sign in through the account platform and pay on the channel's web
/// page.
/// </summary>
public sealed class JinzhuSdkBridge : IChannelBridge, IJpxPlatformListener
{
    private const string Name = "jinzhu";

    private JsonTree m_order = JsonTree.Empty;

    private static EventController Events => GlobalManager.instance.eventService;

    public string GetLoginPlatformName() => Name;

    public IEnumerator StartInitLogin(JsonTree ps)
    {
        yield return null;
    }

    public IEnumerator StartLogin(JsonTree req)
    {
        JpxLoginMgr.instance.StartLogin(this);
        yield return JsonTree.Create("error", "event_mode");
    }

    public IEnumerator StartLogout() => new JpxPlatformAdapter().StartLogout();

    /// <summary>
    /// Only "ok" leads to the success event; any other value is shown to the player as the message.
    /// </summary>
    public void OnLoginReturn(string error, string userID, string token)
    {
        if (error != "ok")
            UIMgr.instance.ShowMessage(error);
        else
            Events.FireEvent(
                "third_party_login_on_success",
                JsonTree.Create("error", error, "userID", userID, "token", token, "login_platform_id", Name));
    }

    public IEnumerator StartPay(JsonTree req)
    {
        var lord = GlobalManager.main_actor!.GetMainActorController();
        var page = ResourceManager.serverConfig.GetString("jinzhu_pay_page");
        // Keeps the same object, not a copy, so the buyer's data merged below is also in the order
        // that OnPayReturn sends.
        m_order = req;
        req.Merge(JsonTree.Create(
            "pay_cb_url", ChannelBridge.paycb_url, "diamond", lord.diamond, "actor_uid", lord.uid, "actor_id", lord.id,
            "actor_name", lord.actor_name, "actor_level", lord.level, "nation_id", lord.nation_id));
        var token = WebPayment.Encode(
            JsonTree.Create("actor_uid", lord.uid, "recharge_id", req.GetString("recharge_id")).ToString());
        // The configured address must already contain a query, because the parameters are appended
        // with "&". If it is empty, nothing is opened and the result is NoPaymentPage.
        var isOpen = page.Length > 0
            && WebPayment.Open($"{page}&username={lord.id}&fee={req.GetString("price")}&jinzhua={token}", req);
        yield return JsonTree.Create("error", isOpen ? "event_mode" : WebPayment.NoPaymentPage);
    }

    public void OnPayReturn(string userID, string error) => Events.FireEvent("pay_on_success", m_order);
}
