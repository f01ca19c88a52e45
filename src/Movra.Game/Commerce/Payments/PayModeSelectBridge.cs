namespace Movra.Game;

/// <summary>
/// Sells through several payment channels. Uses the default channel if there is one. Otherwise, the player chooses.
/// </summary>
public sealed class PayModeSelectBridge : XSmartBehaviour, IPayAdapter
{
    private JsonTree m_order = new();

    public static PayModeSelectBridge instance => GlobalManager.sdk_node.CheckAddComponent<PayModeSelectBridge>();

    internal static JsonTree Options =>
        ResourceManager.serverConfig.GetSubJsonTree("more_pay_options") ?? JsonTree.Empty;

    public IEnumerator StartPay(JsonTree order)
    {
        m_order = order;
        var (modes, defaultMode) = GetChannels(Options);
        if (modes.Count > 1 && defaultMode is null)
        {
            UIMgr.instance.ShowUI("SelectPayModeUI", JsonTree.Create("payReq", order, "payModes", modes));
            yield return JsonTree.Create("error", "event_mode");
            yield break;
        }
        var payment = this.StartStepRoutine<JsonTree>(
            SelectPay(modes.Count == 1 ? modes[0].GetString("mode") : defaultMode ?? ""));
        yield return payment.routineHandle;
        yield return payment.Value;
    }

    public void SelectPayAsync(string mode) => StartRoutine(PayAndHandleResult(mode));

    /// <summary>Pays for the current order through a channel, and yields the channel's result.</summary>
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
            yield return JsonTree.Create("error", WebPayment.NoPaymentPage);
            yield break;
        }
        if (ConfigManager.Row("recharge", m_order.GetString("recharge_id")).GetString("tag") is { Length: > 0 } tag)
            m_order["recharge_id"] = tag;
        if (mode == "alipay")
            m_order["pay_platform"] = mode;
        var payment = this.StartStepRoutine<JsonTree>(channel.StartPay(m_order));
        yield return payment.routineHandle;
        yield return JsonTree.Create("error", payment.Value?.GetString("error") ?? "");
    }

    /// <summary>
    /// Returns the channels that are open to this player, and the default channel, which is used without asking.
    /// </summary>
    internal static (List<JsonTree> Modes, string? Default) GetChannels(JsonTree options)
    {
        var modes = options.GetSubJsonTreeList("support_pay");
        return options.GetBool("pay_filter")
            ? (modes.FindAll(IsAvailable), modes.Find(static mode => mode.GetBool("default"))?.GetString("mode"))
            : (modes, null);
    }

    private static bool IsAvailable(JsonTree mode)
    {
        var store = GlobalManager.main_actor!.GetPropController();
        var level = store.GetInt("level");
        var language = LocalizationMgr.instance.GetSystemCurrentLanguage();
        return (mode.GetIntList("level_range") is not [var min, var max, ..] || level >= min && level <= max)
            && (mode.GetString("lang") is not { Length: > 0 } requiredLanguage || requiredLanguage == language)
            && (mode.GetStringList("langs") is not { Count: > 0 } languages || languages.Contains(language))
            && (mode.GetInt("utc_offset", -1) is var offset
            && (offset == -1 || offset == TimeMgr.instance.GetClientUtcOffset()))
            && store.GetInt("pay.history.times") >= mode.GetInt("pay_times");
    }

    /// <summary>
    /// Pays through the channel that the player has chosen. Also processes the result, because no caller waits for it.
    /// </summary>
    private IEnumerator PayAndHandleResult(string mode)
    {
        var order = m_order;
        var payment = this.StartStepRoutine<JsonTree>(SelectPay(mode));
        yield return payment.routineHandle;
        PayController.HandleResult(order, payment.Value?.GetString("error") ?? "");
    }
}
