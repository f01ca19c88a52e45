namespace Movra.Game;

/// <summary>
/// Base class of the channels that sign in and pay through the service in the app's activity. Each channel has its own
/// subclass.
/// </summary>
public abstract class PelmoSdkBridge : ChannelBridge
{
    private const int RoleEntered = 0, RoleCreated = 1, RoleLeveledUp = 2, GameLeft = 3;

    /// <summary>The player's user id at the service.</summary>
    public string playerUID
    {
        get => Session.User;
        protected set => Session.User = value;
    }

    /// <summary>
    /// The session that all subclasses share, because they use the same service. The player may therefore sign in
    /// through one channel and pay through another.
    /// </summary>
    protected sealed override ChannelSession Session => GameHost.Current.GetService<ChannelSession>();

    /// <summary>Whether the service has its own dialog for leaving the game.</summary>
    protected virtual bool HasExitDialog => true;

    public static void ShowToast(string info) => CallCurrentActivityMethod("showToast", info);

    /// <summary>
    /// Returns the publisher's name if "manifest_publisher" names the current publisher. Otherwise returns an entry of
    /// the app's manifest, or an empty text if the app has no activity of its own.
    /// </summary>
    public static string getManifestData(string name) =>
        Config.GetString("manifest_publisher") is { Length: > 0 } publisher
            && publisher == UserPlatformMgr.publisherName ? publisher
        : Config.GetBool("customized_main_activity")
            ? Device.CallWithResult(Activity, "getMainifestMetaData", name) ?? ""
        : "";

    public static void Login(string customParameters) => CallCurrentActivityMethod("_login", customParameters);

    /// <summary>Sends the data of the player's role to the service.</summary>
    public static void setExtData(JsonTree role) => CallCurrentActivityMethod("_setExtData", role.ToString());

    public static void releaseResource() => CallCurrentActivityMethod("releaseResource");

    public void Logout(string customParameters)
    {
        if (isLogin)
            CallCurrentActivityMethod("logout", customParameters);
        else
            ShowToast("请先登录");
    }

    public override IEnumerator StartLogin(JsonTree req)
    {
        if (IsReady)
            Login("{}");
        yield return IsReady ? GetPendingResult() : CreateResult(StateError);
    }

    public override IEnumerator StartLogout()
    {
        Logout("{}");
        yield break;
    }

    public override IEnumerator StartPay(JsonTree order)
    {
        if (IsReady)
        {
            CompleteOrder(order);
            Purchase(order);
        }
        yield return IsReady ? GetPendingResult() : CreateResult(StateError);
    }

    public override void exit()
    {
        if (HasExitDialog && Device is not DesktopServices)
            CallCurrentActivityMethod("_exit");
        else
            GlobalManager.instance.AskQuit();
    }

    [Callable]
    public virtual void onLoginSuccess(string msg)
    {
        var user = ParseReply(msg);
        (isLogin, playerUID) = (true, user.GetString("uid"));
        ReportSignedIn(JsonTree.Create(
            "userID", playerUID, "login_platform_id", user.GetString("chanell_id"),
            "channel_id", user.GetString("chanell_id"), "token", user.GetString("token"),
            "user_name", user.GetString("user_name"), "login_time", user.GetString("login_time"),
            "sign", user.GetString("sign")));
    }

    [Callable]
    public void onLoginFail(string msg) => Log.Info("onLoginFailed " + ParseReply(msg).GetString("error"));

    /// <summary>Called if the service has no dialog of its own for leaving the game.</summary>
    [Callable]
    public void onNo3rdExiterProvide(string _) => GlobalManager.instance.AskQuit();

    [Callable]
    public void onExit(string _) => GlobalManager.instance.Quit();

    protected static void OnActorLogin() => ReportRole(RoleEntered);

    protected override void Init()
    {
        Events.SetEventListener("main_player_create", this, static _ => OnActorLogin());
        Events.SetEventListener("role_create", this, static _ => ReportRole(RoleCreated));
        Events.SetEventListener("role_level_up", this, static _ => ReportRole(RoleLeveledUp));
        Events.SetEventListener("on_exit", this, static _ =>
        {
            ReportRole(GameLeft);
            releaseResource();
        });
    }

    protected virtual void CompleteOrder(JsonTree order)
    {
        AddBuyer(order);
        (order["diamond"], order["nation_id"]) = (Lord!.diamond, Lord.nation_id);
    }

    protected virtual void Purchase(JsonTree order) => pay(order);

    protected void pay(JsonTree order)
    {
        m_payReq = order;
        if (isLogin)
            CallCurrentActivityMethod("_pay", order.ToString());
        else
            ShowToast("please login first");
    }

    private static void ReportRole(int occasion)
    {
        if (Lord is { } lord)
            setExtData(JsonTree.Create(
                "nation_id", lord.nation_id, "nation_name", lord.nation_name, "role_name", lord.name,
                "role_id", lord.id, "create_time", lord.create_time, "payment", lord.recharge_diamond / 10,
                "diamond", lord.diamond, "money", lord.money, "level", lord.level, "exp", lord.exp,
                "vip_level", lord.vip_level, "scene_value", occasion));
    }
}
