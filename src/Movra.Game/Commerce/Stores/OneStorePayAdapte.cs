namespace Movra.Game;

/// <summary>
/// Sells through ONE store. Sends the store's result to the game server in a signed URL, which is never logged.
/// </summary>
public sealed class OneStorePayAdapte : StorePayAdapter<OneStorePayAdapte>
{
    public const string Plugin = "IapManager";

    private JsonTree? m_order;
    private string m_paymentResult = "";
    private string m_queryResult = "";
    private bool m_hasPlugin;

    /// <summary>The shared instance. It has its own scene object, to which the plug-in sends its replies.</summary>
    public static new OneStorePayAdapte instance =>
        GlobalManager.sdk_node.CheckCreateChildObject("OneStoreIapManager").CheckAddComponent<OneStorePayAdapte>();

    private static bool DEBUG_MODE => Config.GetBool("shop_debug");

    public override IEnumerator StartPay(JsonTree req)
    {
        Init();
        m_order = req;
        if (m_hasPlugin && DEBUG_MODE)
            UIMgr.instance.ShowMessage("purchage_id:" + req.GetString("recharge_id"));
        if (m_hasPlugin)
            Device.Call(Plugin, "PaymentRequest", Config.GetString("app_id"), req.GetString("recharge_id"), "", "");
        yield return CreateResult(m_hasPlugin ? EventMode : CantPay);
    }

    [Callable]
    public void CommandComplete(string text) => m_queryResult = text;

    /// <summary>Called when the store's payment dialog ends. The server decides whether the order was paid.</summary>
    [Callable]
    public void PurchaseComplete(string text)
    {
        m_paymentResult = text;
        if (m_order is not { } order || Lord is not { } lord)
            return;
        // Ignores further replies to the same order. Each reply would be sent with a new order number, so the server
        // would deliver the goods again.
        m_order = null;
        lord.Object.GetPayController().RequestServerVerification(order.GetString("c_order_id"), CreateUrl(order, lord));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Events.SetEventListener("third_platform_login", this, _ => Init());
    }

    private void Init()
    {
        if (m_state != PAY_ADAPTER_STATE.NOT_INITED)
            return;
        var startResult = Device.CallWithResult(Plugin, "InitPlugin", Config.GetString("app_id"), $"{DEBUG_MODE}");
        m_hasPlugin = startResult != null;
        m_state = PAY_ADAPTER_STATE.READY;
        if (startResult == "false")
            m_paymentResult = m_queryResult = "Init Fail";
    }

    private string CreateUrl(JsonTree order, MainActorController lord)
    {
        var id = $"{lord.uid}_{LocalUIDGenerator.NextUID()}";
        var pack = order.GetString("recharge_id");
        var (price, diamond) = (order.GetString("price"), order.GetString("diamond"));
        var signed = $"&actor_id={lord.id}&actor_uid={lord.uid}&order_id={id}&price={price}&diamond={diamond}";
        var sign = XUtil.CalMD5(
            System.Text.Encoding.UTF8.GetBytes($"{signed}&secret_key={Config.GetString("secret_key")}"));
        var user = JsonTree.Create(
            "actor_uid", lord.uid, "recharge_id", pack, "actor_name", lord.name, "price", price, "diamond", diamond,
            "userID", GlobalManager.instance.userInfo.GetString("userID"));
        return $"{Config.GetString("pay_cb_url")}?&payment={WebPayment.Encode(m_paymentResult)}&query={WebPayment.Encode(m_queryResult)}&order_id={id}"
            + $"&recharge_id={pack}&price={price}&diamond={diamond}&actor_id={lord.id}&actor_uid={lord.uid}&sign={sign}"
            + $"&user_data={WebPayment.Encode(user.ToString())}";
    }
}
