namespace Movra.Game;

/// <summary>
/// Holds the adapters with which the player signs in and pays. The region's configuration selects them.
/// </summary>
public sealed class UserPlatformMgr
{
    private static readonly Dictionary<string, Func<ILoginAdapter>> s_loginAdapters = new()
    {
        ["mobile"] = static () => new MobilePlatformAdapter(),
        ["google"] = static () => GoogleAuthAdapter.instance,
        ["play_game"] = static () => GooglePlayGameAdapter.instance,
        ["google-play"] = static () => GooglePlayGameAdapter.instance,
        ["google-play-kestrum"] = static () => GooglePlayGameAdapter.instance,
        ["hms"] = static () => HmsSignInAdapter.instance,
        ["facebook"] = static () => new FBAdapter(),
        ["kestrum"] = static () => new KestrumPlatformAdapter(),
        ["pelmo"] = static () => new JpxPlatformAdapter(),
        ["pordu"] = static () => new JpxPlatformAdapter(),
    };

    private static readonly Dictionary<string, Func<IPayAdapter>> s_payAdapters = new()
    {
        ["google-play"] = static () => GooglePayPrimeAdapter.instance,
        ["hms"] = static () => HmsIapAdapter.instance,
        ["amazon"] = static () => AmazonPayAdapter.instance,
        ["onestore"] = static () => OneStorePayAdapte.instance,
        ["alipay"] = static () => AliPayAdapter.instance,
        ["alipay2"] = static () => AliPay2Adapter.instance,
        ["paypal"] = static () => PaypalAdapter.instance,
        ["select"] = static () => PayModeSelectBridge.instance,
        ["wx_qrcode"] = static () => WxQrcodePayAdapter.instance,
        ["facebook"] = static () => new FBAdapter(),
        ["pelmo"] = static () => new JpxPlatformAdapter(),
    };

    /// <summary>The distribution channels. Each handles both logins and payments.</summary>
    private static readonly Dictionary<string, Func<IChannelBridge>> s_channels = new()
    {
        ["jinzhu"] = static () => new JinzhuSdkBridge(),
        ["tamsel"] = static () => TamselSdkBridge.instance,
        ["bt"] = static () => BtSdkBridge.instance,
        ["dorvo"] = static () => DorvoSdkBridge.instance,
        ["askd"] = static () => AskdSdkBridge.instance,
        ["damai"] = static () => DamaiSdkBridge.instance,
        ["shenqi"] = static () => ShenqiSdkBridge.instance,
        ["ayouxibt"] = static () => AyouxibtSdkBridge.instance,
        ["aybt"] = static () => AybtSdkBridge.instance,
        ["aybt2"] = static () => AybtSdkBridge.instance,
        ["yuedongquan"] = static () => YuedqSdkBridge.instance,
        ["x7sy"] = static () => X7sySDKBridge.instance,
    };

    private bool m_inited;

    public static UserPlatformMgr instance => GameHost.Current.GetService<UserPlatformMgr>();

    /// <summary>The platform with which players sign in.</summary>
    public static string curLoginChannelID => ResourceManager.serverConfig.GetString("login_platform");

    /// <summary>The store at which players pay.</summary>
    public static string curPayChannelID => ResourceManager.serverConfig.GetString("pay_platform");

    public static string curRechargeShopID =>
        ResourceManager.serverConfig.GetString("recharge_shop_id") is { Length: > 0 } shop ? shop : curPayChannelID;

    public static string publisherName => ResourceManager.serverConfig.GetString("publisher_name");

    public ILoginAdapter? currentLoginAdapter { get; set; }

    public IPayAdapter? currentPayAdapter { get; set; }

    /// <summary>Selects and initialises the login adapter, but only once. The routine's result is "ok".</summary>
    public IEnumerator Init()
    {
        if (!m_inited)
        {
            SelectLoginPlatformAdapter();
            if (currentLoginAdapter is { } adapter)
            {
                Log.Info("init login adapter");
                yield return GlobalManager.instance.StartRoutine(adapter.StartInitLogin(new JsonTree()));
            }
            m_inited = true;
        }
        yield return "ok";
    }

    /// <summary>Makes the next <see cref="Init"/> select and initialise the login adapter again.</summary>
    public void ForceInit() => m_inited = false;

    /// <summary>
    /// Selects the login adapter of the configured platform. Keeps the current adapter if the platform is unknown.
    /// </summary>
    public void SelectLoginPlatformAdapter()
    {
        Log.Info("current login_platform " + curLoginChannelID);
        if ((s_loginAdapters.GetValueOrDefault(curLoginChannelID)
            ?? s_channels.GetValueOrDefault(curLoginChannelID)) is { } create)
            currentLoginAdapter = create();
        if (currentLoginAdapter is null)
            Log.Error("bad login adapter config! " + curLoginChannelID);
        else
            Log.Info("login platform " + curLoginChannelID);
    }

    /// <summary>
    /// Selects the payment adapter of the configured store. Keeps the current adapter if the store is unknown.
    /// </summary>
    public void SelectPayPlatformAdapter()
    {
        Log.Info("init pay adapter " + curPayChannelID);
        if ((s_payAdapters.GetValueOrDefault(curPayChannelID)
            ?? s_channels.GetValueOrDefault(curPayChannelID)) is { } create)
            currentPayAdapter = create();
        if (currentPayAdapter is null)
            Log.Warning("no pay adapter config!");
    }

    /// <summary>Signs the player out of the login service.</summary>
    public IEnumerator StartLogout() => RunOnLoginAdapter(static adapter => adapter.StartLogout());

    /// <summary>Lets the login adapter ask whether the player wants to quit.</summary>
    public IEnumerator StartExitGame() => RunOnLoginAdapter(static adapter => adapter.StartExitGame());

    /// <summary>
    /// Whether the list of testers contains an account's id or the name of the player who is signed in.
    /// </summary>
    /// <param name="user_id">The account's id; empty for the player who is signed in.</param>
    public static bool IsTestAccount(string user_id)
    {
        var user = GlobalManager.instance.userInfo;
        var testers = ResourceManager.serverConfig.GetStringList("test_uids");
        return testers.Contains(user_id.Length > 0 ? user_id : user.GetString("userID"))
            || testers.Contains(user.GetString("user_name"));
    }

    private IEnumerator RunOnLoginAdapter(Func<ILoginAdapter, IEnumerator> operation)
    {
        if (currentLoginAdapter is { } adapter)
            yield return GlobalManager.instance.StartRoutine(operation(adapter));
        yield return null;
    }
}
