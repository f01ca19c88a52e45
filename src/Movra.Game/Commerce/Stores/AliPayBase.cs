namespace Movra.Game;

/// <summary>Base class of payments on Alipay's web page. The game server signs the orders.</summary>
/// <param name="gatewaySetting">The setting that contains the page's URL.</param>
public abstract class AliPayBase<T>(string gatewaySetting) : StorePayAdapter<T> where T : AliPayBase<T>, new()
{
    /// <summary>
    /// Opens the page within the game instead of the browser. Ignored if the region's settings ask for the system
    /// browser.
    /// </summary>
    public Action<string>? __StartPayView { get; set; }

    public override IEnumerator StartPay(JsonTree req)
    {
        m_state = PAY_ADAPTER_STATE.READY;
        var (pack, page) = (req.GetString("recharge_id"), Config.GetString(gatewaySetting));
        if (page.Length == 0 || PayController.GetPackRow(pack) is not { } row || Lord is not { } lord)
        {
            yield return CreateResult(WebPayment.NoPaymentPage);
            yield break;
        }
        var publisher = UserPlatformMgr.publisherName;
        var user = JsonTree.Create(
            "recharge_id", pack, "actor_uid", lord.uid, "publisher_name", publisher,
            "userID", GlobalManager.instance.userInfo.GetString("userID"),
            "channel", ResourceManager.clientConfig.GetString("channel"));
        var form = JsonTree.Create(
            "pay_platform", req.GetString("pay_platform", UserPlatformMgr.curPayChannelID), "publisher_name", publisher,
            "pay_cb_url", Config.GetString("pay_cb_url"), "order_id", req.GetString("c_order_id"), "recharge_id", pack,
            "name", Localization.Get(row.GetString("name")), "price", row.GetInt("price"),
            "user_data", WebPayment.Encode(user.ToString()));
        var openPage = Config.GetBool("use_system_browser") ? null : __StartPayView;
        GlobalManager.requestMgr.Request(
            "/payMgr/getAlipayOrder", form, (_, _, _, signed) =>
                WebPayment.Open($"{page}?{CreateQuery(signed)}", req, openPage));
        yield return CreateResult(EventMode);
    }

    /// <param name="unencodedKey">The parameter whose value isn't URL-encoded; null for none.</param>
    protected static string FormatParameters(JsonTree signed, string? unencodedKey)
    {
        var all = signed.GetSubJsonTree("params", JsonTree.Empty);
        return string.Join('&', all.GetKeys().Select(key =>
            $"{key}={(key == unencodedKey ? all.GetString(key) : XUtil.UrlEncode(all.GetString(key)))}"));
    }

    protected abstract string CreateQuery(JsonTree signed);
}
