namespace Movra.Game;

/// <summary>Sells through several channels: it picks the one that suits the player, or lets him choose.</summary>
public sealed class PayModeSelectBridge : XSmartBehaviour, IPayAdapter
{
    private JsonTree m_payReq = new();

    public static PayModeSelectBridge instance => GlobalManager.sdk_node.CheckAddComponent<PayModeSelectBridge>();

    internal static JsonTree Options =>
        ResourceManager.serverConfig.GetSubJsonTree("more_pay_options") ?? JsonTree.Empty;

    public IEnumerator StartPay(JsonTree req)
    {
        m_payReq = req;
        var (modes, usual) = Offer(Options);
        if (modes.Count > 1 && usual is null)
        {
            UIMgr.instance.ShowUI("SelectPayModeUI", JsonTree.Create("payReq", req, "payModes", modes));
            yield return JsonTree.Create("error", "event_mode");
            yield break;
        }
        var payment = this.StartStepRoutine<JsonTree>(
            SelectPay(modes.Count == 1 ? modes[0].GetString("mode") : usual ?? ""));
        yield return payment.routineHandle;
        yield return payment.Value;
    }

    public void SelectPayAsync(string mode) => StartRoutine(PayAsChosen(mode));

    /// <summary>Hands the order to a channel, and ends with that channel's result.</summary>
    public IEnumerator SelectPay(string mode)
    {
        IPayAdapter? channel = mode switch
        {
            "alipay" => AliPayAdapter.instance,
            "paypal" => PaypalAdapter.instance,
            "wx_qrcode" => WxQrcodePayAdapter.instance,
            _ => null,
        };
        if (channel is null)
        {
            yield return JsonTree.Create("error", WebPayment.NotOpen);
            yield break;
        }
        if (ConfigManager.Row("recharge", m_payReq.GetString("recharge_id")).GetString("tag") is { Length: > 0 } tag)
            m_payReq["recharge_id"] = tag;
        if (mode == "alipay")
            m_payReq["pay_platform"] = mode;
        var payment = this.StartStepRoutine<JsonTree>(channel.StartPay(m_payReq));
        yield return payment.routineHandle;
        yield return JsonTree.Create("error", payment.Value?.GetString("error") ?? "");
    }

    /// <summary>The channels that are open to this player, and the one that is taken without asking.</summary>
    internal static (List<JsonTree> Modes, string? Usual) Offer(JsonTree options)
    {
        var modes = options.GetSubJsonTreeList("support_pay");
        return options.GetBool("pay_filter")
            ? (modes.FindAll(Suits), modes.Find(static mode => mode.GetBool("default"))?.GetString("mode"))
            : (modes, null);
    }

    private static bool Suits(JsonTree mode)
    {
        var store = GlobalManager.main_actor!.GetPropController();
        var level = store.GetInt("level");
        var language = LocalizationMgr.instance.GetSystemCurrentLanguage();
        return (mode.GetIntList("level_range") is not [var min, var max, ..] || level >= min && level <= max)
            && (mode.GetString("lang") is not { Length: > 0 } only || only == language)
            && (mode.GetStringList("langs") is not { Count: > 0 } some || some.Contains(language))
            && (mode.GetInt("utc_offset", -1) is var offset
            && (offset == -1 || offset == TimeMgr.instance.GetClientUtcOffset()))
            && store.GetInt("pay.history.times") >= mode.GetInt("pay_times");
    }

    /// <summary>Nobody waits for the result any more, but a channel that isn't open has to be told of.</summary>
    private IEnumerator PayAsChosen(string mode)
    {
        var order = m_payReq;
        var payment = this.StartStepRoutine<JsonTree>(SelectPay(mode));
        yield return payment.routineHandle;
        PayController.TakeResult(order, payment.Value?.GetString("error") ?? "");
    }
}
