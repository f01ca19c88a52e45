namespace Movra.Game;

/// <summary>
/// Signs in and pays through the maker's service inside the app's activity. Each channel has a subclass.
/// </summary>
public abstract class PelmoSdkBridge : ChannelBridge
{
    private const int Entered = 0, Created = 1, Raised = 2, Left = 3;

    /// <summary>Who the service says the player is.</summary>
    public string playerUID
    {
        get => Session.User;
        protected set => Session.User = value;
    }

    /// <summary>
    /// One service stands behind all of them: the player may sign in by one channel and pay by another.
    /// </summary>
    protected sealed override ChannelSession Session => GameHost.Current.Service<ChannelSession>();

    /// <summary>Off for channels whose service has no dialog for leaving.</summary>
    protected virtual bool HasExitDialog => true;

    public static void ShowToast(string info) => CallCurrentActivityMethod("showToast", info);

    /// <summary>An entry of the app's manifest.</summary>
    public static string getManifestData(string name) =>
        Config.GetString("manifest_publisher") is { Length: > 0 } publisher
            && publisher == UserPlatformMgr.publisherName ? publisher
        : Config.GetBool("customized_main_activity") ? Device.Ask(Activity, "getMainifestMetaData", name) ?? ""
        : "";

    public static void Login(string customparams) => CallCurrentActivityMethod("_login", customparams);

    public static void setExtData(JsonTree ps) => CallCurrentActivityMethod("_setExtData", ps.ToString());

    public static void releaseResource() => CallCurrentActivityMethod("releaseResource");

    public void Logout(string customparms)
    {
        if (isLogin)
            CallCurrentActivityMethod("logout", customparms);
        else
            ShowToast("请先登录");
    }

    public override IEnumerator StartLogin(JsonTree req)
    {
        if (IsReady)
            Login("{}");
        yield return IsReady ? Awaiting() : Result(StateError);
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
            Complete(order);
            Purchase(order);
        }
        yield return IsReady ? Awaiting() : Result(StateError);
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
        var user = Read(msg);
        (isLogin, playerUID) = (true, user.GetString("uid"));
        TellSignedIn(JsonTree.Create(
            "userID", playerUID, "login_platform_id", user.GetString("chanell_id"),
            "channel_id", user.GetString("chanell_id"), "token", user.GetString("token"),
            "user_name", user.GetString("user_name"), "login_time", user.GetString("login_time"),
            "sign", user.GetString("sign")));
    }

    [Callable]
    public void onLoginFail(string msg) => Log.Info("onLoginFailed " + Read(msg).GetString("error"));

    [Callable]
    public void onNo3rdExiterProvide(string _) => GlobalManager.instance.AskQuit();

    [Callable]
    public void onExit(string _) => GlobalManager.instance.Quit();

    protected static void OnActorLogin() => ReportRole(Entered);

    protected override void Init()
    {
        Events.SetEventListener("main_player_create", this, static _ => OnActorLogin());
        Events.SetEventListener("role_create", this, static _ => ReportRole(Created));
        Events.SetEventListener("role_level_up", this, static _ => ReportRole(Raised));
        Events.SetEventListener("on_exit", this, static _ =>
        {
            ReportRole(Left);
            releaseResource();
        });
    }

    protected virtual void Complete(JsonTree order)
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
