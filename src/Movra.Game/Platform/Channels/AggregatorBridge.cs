namespace Movra.Game;

/// <summary>
/// Base class of the bridges to an aggregator, a service that forwards sign-ins and purchases to the store for which
/// the app was packaged. The service replies by calling <see cref="LoginResult"/>, <see cref="PayResult"/> and <see
/// cref="ExitResult"/>.
/// </summary>
public abstract class AggregatorBridge : ChannelBridge
{
    public const string Library = "aggregator";

    private static readonly string[] s_orderKeys = ["recharge_id", "currency_type", "price", "diamond", "actor_id",
        "actor_uid", "actor_name"];

    /// <summary>The data of the last purchase that was sent to the service.</summary>
    private JsonTree m_order = new();

    /// <summary>Whether the player's role has been reported to the service since he signed in.</summary>
    protected bool bLogined { get; set; }

    public override IEnumerator StartLogin(JsonTree req)
    {
        if (bLogined)
            yield return null;
        if (IsReady)
            Device.Call(Library, "login", "Login");
        yield return IsReady ? GetPendingResult() : CreateResult(StateError);
    }

    public override IEnumerator StartLogout()
    {
        Logout();
        yield break;
    }

    public override IEnumerator StartPay(JsonTree order)
    {
        if (IsReady)
        {
            AddBuyer(order);
            m_payReq = order;
            _pay(order);
        }
        yield return IsReady ? GetPendingResult() : CreateResult(StateError);
    }

    public override void exit()
    {
        if (Device is DesktopServices)
            GlobalManager.instance.AskQuit();
        else
            Device.Call(Library, "exit", ReceiverPath, nameof(ExitResult));
    }

    [Callable]
    public void LoginResult(string text)
    {
        var reply = ParseReply(text);
        switch (reply.GetString("result"))
        {
            case "0":
                bLogined = isLogin = false;
                OnSignedOut();
                break;
            case "1" when reply.GetSubJsonTree("userinfo") is { } user && long.TryParse(user.GetString("id"), out _):
                ReportSignedIn(CreateIdentity(user));
                break;
            case "1":
                Log.Error("the channel's sign-in names no player");
                break;
            case "2":
                UINetworkLoading.Hide("");
                break;
        }
    }

    [Callable]
    public void PayResult(string text)
    {
        var reply = ParseReply(text);
        if (reply.GetString("result") == "0")
            onPaySuccess(m_order.ToString());
        else if (reply.GetString("result") == "1")
            onPayFail(JsonTree.Create("type", "1", "data", reply.GetString("data")).ToString());
    }

    [Callable]
    public void ExitResult(string text)
    {
        var reply = ParseReply(text);
        if (reply.GetString("result") == "1")
            GlobalManager.instance.AskQuit();
        else if (reply.GetString("result") == "0" && reply.GetString("data") == "true")
            GameHost.Current.Application.Quit();
    }

    protected static JsonTree CreateIdentity(JsonTree user, Func<string, string> escape)
    {
        var channel = escape(user.GetString("channelid"));
        return JsonTree.Create(
            "userID", escape(user.GetString("channeluserid")), "login_platform_id", channel,
            "token", escape(user.GetString("token")), "channel_id", channel, "sdk", channel,
            "user_name", user.GetString("username"));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Device.Call(Library, "setLoginListener", ReceiverPath, nameof(LoginResult));
    }

    protected override void Init()
    {
        Events.SetEventListener("main_player_create", this, _ => ReportEnteredRole());
        Events.SetEventListener("on_exit", this, static _ =>
            Device.Call(Library, "exit", ReceiverPath, nameof(ExitResult)));
    }

    protected void SetRoleData(string role, string zone)
    {
        bLogined = isLogin = true;
        Device.Call(Library, "setRoleData", role, Lord!.actor_name, $"{Lord.level}", zone, Lord.nation_name);
    }

    protected abstract void Logout();

    protected abstract void OnSignedOut();

    /// <summary>Reports the player's role to the service after he has entered the game.</summary>
    protected abstract void ReportEnteredRole();

    protected abstract JsonTree CreateIdentity(JsonTree user);

    /// <summary>Returns the name of a purchase, and the data that the service passes on to the game server.</summary>
    protected abstract (string Name, string Info) DescribePurchase(JsonTree order);

    private void _pay(JsonTree order)
    {
        if (!isLogin)
            return;
        m_order = new JsonTree();
        foreach (var key in s_orderKeys)
            m_order[key] = order.GetString(key);
        var (name, info) = DescribePurchase(m_order);
        // The service expects the price in cents: 4.99 becomes 499.
        var amount = (int)MathF.Round(order.GetFloat("price") * 100);
        Device.Call(Library, "pay", ReceiverPath, $"{amount}", name, "1", info, paycb_url, nameof(PayResult));
    }
}
