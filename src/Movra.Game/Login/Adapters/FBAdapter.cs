namespace Movra.Game;

/// <summary>Signs in with a Facebook account and pays through Facebook.</summary>
public sealed partial class FBAdapter : ILoginAdapter, IPayAdapter
{
    private const string Service = "facebook";

    private LOGIN_ADAPTER_STATE m_state;

    /// <summary>The instance that verifies accounts. Logins and payments use separate instances.</summary>
    public static FBAdapter instance => GameHost.Current.GetService<FBAdapter>();

    /// <summary>The state of the service, which all instances share.</summary>
    private static LOGIN_ADAPTER_STATE m_loginState
    {
        get => instance.m_state;
        set => instance.m_state = value;
    }

    private static IDeviceServices Services => DeviceInfo.Current.Services;

    private static EventController Events => GlobalManager.instance.eventService;

    public string GetLoginPlatformName() => Service;

    public IEnumerator StartInitLogin(JsonTree ps)
    {
        Init();
        yield return null;
    }

    public void Init()
    {
        Log.Info("init FBAdapter");
        if (m_loginState == LOGIN_ADAPTER_STATE.READY)
            return;
        m_loginState = LOGIN_ADAPTER_STATE.READY;
        Log.Info("init FBAdapter ok");
    }

    public IEnumerator StartLogin(JsonTree req)
    {
        if (m_loginState == LOGIN_ADAPTER_STATE.NOT_INITED)
        {
            yield return JsonTree.Create("error", "initing");
            yield break;
        }
        if (ClientToken is null)
        {
            yield return JsonTree.Create("error", DesktopServices.NotAvailable);
            yield break;
        }
        Log.Info("FaceBook StartLogin");
        Services.Request(Service, "LogInWithReadPermissions", "public_profile,email", OnLogin);
        yield return JsonTree.Create("error", "event_mode");
    }

    /// <summary>
    /// Logs out of the game maker's own account platform and returns to the login. The player stays signed in at
    /// Facebook.
    /// </summary>
    public IEnumerator StartLogout()
    {
        yield return GlobalManager.instance.StartRoutine(JpxLoginMgr.instance.Logout());
        UpdateState.GoToLogin();
    }

    /// <summary>The token that identifies the game to the service; null if the service isn't available.</summary>
    private static string? ClientToken => Services.CallWithResult(Service, "ClientToken");

    /// <param name="answer">"userID" and "token" of the account, and the "permissions" that the player has
    /// granted.</param>
    private static void OnLogin(string error, string answer)
    {
        if (JsonTree.Parse(answer) is not { } access || access.GetString("userID").Length == 0)
        {
            Log.Info("User cancelled login:" + error);
            return;
        }
        foreach (var permission in access.GetStringList("permissions"))
            Log.Info("permission:" + permission);
        Services.Request(Service, "API", "me?fields=name,first_name,last_name",
            (_, profile) => OnProfile(error, access, JsonTree.Parse(profile) ?? JsonTree.Empty));
    }

    private static void OnProfile(string error, JsonTree access, JsonTree profile)
    {
        var name = profile.GetString("name");
        if (name.Length == 0)
            name = $"{profile.GetString("first_name")} {profile.GetString("last_name")}";
        Events.FireEvent("third_party_login_on_success", JsonTree.Create(
            "error", error, "userID", access.GetString("userID"), "token", access.GetString("token"),
            "login_platform_id", Service, "user_name", name));
    }
}
