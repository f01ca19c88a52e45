namespace Movra.Game;

/// <summary>Connects to Facebook's service for app events, sign-in, graph queries, shares and invitations.</summary>
public class SocialFacebookPelmo : SdkBridge, ISocialSystem
{
    public const string Service = "facebook";

    /// <summary>
    /// The game's events, and the app event that each one triggers. If AppEvent is null, the "id" of the game's event
    /// is used as its name. The app event can have one parameter, whose value the game's event contains under ValueKey.
    /// </summary>
    private static readonly (string GameEvent, string? AppEvent, string? Parameter, string? ValueKey)[] s_events =
    [
        ("role_create", "role_create", null, null), ("tutorial_begin", "tutorial_begin", null, null),
        ("tutorial_completed", "fb_mobile_tutorial_completion", "fb_content_id", "id"),
        ("main_task_completed", null, "fb_description", "name"),
        ("start_login", "start_login", null, null), ("third_platform_login", "login_ok", null, null),
        ("role_level_up", "fb_mobile_level_achieved", "fb_level", "level"),
    ];

    private JsonTree m_cfg = JsonTree.Empty;
    private string fbAppId = "";
    private bool m_isReady;

    public static SocialFacebookPelmo instance => GetOrCreate<SocialFacebookPelmo>();

    public static bool isLoggedIn => Device.CallWithResult(Service, "IsLoggedIn") == "true";

    private static bool IsInitialized => Device.CallWithResult(Service, "IsInitialized") == "true";

    public static void GetFBUserProfile(string userId, UIEventCallback cb) => Graph("GET", userId, cb);

    public static void GetFBUserGameFriends(UIEventCallback cb) =>
        Graph("GET", "/me/friends?fields=id,name&limit=500", cb);

    public static void GetFBUserInviteFriends(UIEventCallback cb) =>
        Graph("GET", "/me/invitable_friends?fields=id,name&limit=500", cb);

    public static void GetFBUserAllRequest(UIEventCallback cb) => Graph("GET", "/me/apprequests", cb);

    /// <summary>Deletes a single request.</summary>
    public static void DeleteFBUserAllRequest(string request_id, UIEventCallback cb) => Graph("DELETE", request_id, cb);

    public static void LogAppPurchase(string itemId, float price, string currency) =>
        Device.Call(Service, "LogPurchase", price.ToString(CultureInfo.InvariantCulture), currency);

    public void StartInitSocial(JsonTree parameters)
    {
        if (Config.GetSubJsonTree("social_system") is not { } social)
        {
            Log.Error("social_system is not found");
            return;
        }
        m_cfg = social;
        fbAppId = Device.CallWithResult(Service, "AppId") is { Length: > 0 } appId ? appId
            : Config.GetString("facebookAppID");
        m_isReady = IsInitialized || fbAppId.Length > 0;
        ActivateOrInitialize();
        foreach (var (gameEvent, appEvent, parameter, valueKey) in s_events)
            Events.SetEventListener(gameEvent, this, e =>
                LogAppEvent(appEvent ?? e.ps.GetString("id"), 1,
                    parameter == null ? null : JsonTree.Create(parameter, e.ps.GetObject(valueKey!))));
        GameHost.Current.Application.VisibilityChanged += hasFocus =>
        {
            if (hasFocus)
                ActivateOrInitialize();
        };
    }

    public bool IsSupportShare() => m_cfg.ContainsKey("share");

    public bool IsSupportInvite() => m_cfg.ContainsKey("invite");

    public void ActivateApp()
    {
        if (CheckAvailable(nameof(ActivateApp)))
            Device.Call(Service, nameof(ActivateApp));
    }

    public void LogAppEvent(string logEvent, float? valueToSum, JsonTree? parameters)
    {
        if (CheckAvailable(nameof(LogAppEvent)))
            Device.Call(Service, nameof(LogAppEvent), logEvent, $"{valueToSum}", parameters?.ToString() ?? "");
    }

    public void CallFBReadPermissionsLogin(UIEventCallback cb) =>
        SignIn(nameof(CallFBReadPermissionsLogin), "public_profile,email", cb);

    public void CallFBPublishPermissionsLogin(UIEventCallback cb) =>
        SignIn(nameof(CallFBPublishPermissionsLogin), "publish_actions", cb);

    public void Share(UIEventCallback? cb) => Post("share", "FeedShare", m_cfg.GetSubJsonTree("share"), cb);

    public void Invite(IReadOnlyList<string> to, UIEventCallback? cb) => Post(
        "invite", "AppRequest",
        IsSupportInvite() ? JsonTree.Create("message", m_cfg.GetString("invite.msg"), "to", to.ToList()) : null, cb);

    /// <summary>Pauses the game while the service's own screens cover it.</summary>
    [Callable]
    public void OnHideGame(string isGameShown) => Time.Scale = isGameShown == "true" ? 1 : 0;

    private static void Graph(string method, string path, UIEventCallback cb)
    {
        if (path.Length > 0 && isLoggedIn)
            SendRequest(method, path, cb);
    }

    /// <summary>
    /// Sends a request to the service. The callback isn't called after errors, cancellations and empty replies.
    /// </summary>
    private static void SendRequest(string method, string argument, UIEventCallback? cb) =>
        Device.Request(Service, method, argument, (error, answer) =>
        {
            if (error.Length > 0)
                Log.Info("Error Response:\n" + error);
            else if (JsonTree.Parse(answer) is { } result)
                cb?.Invoke(result);
            else
                Log.Info("Empty Response\n");
        });

    private void ActivateOrInitialize()
    {
        if (IsInitialized)
        {
            ActivateApp();
        }
        else if (fbAppId.Length > 0)
        {
            var settings = JsonTree.Create("appId", fbAppId, "clientToken", Config.GetString("facebookClientToken"),
                "locale", "en_US");
            Device.Request(Service, "Init", settings.ToString(), (_, _) => OnInitialized());
        }
    }

    private void OnInitialized()
    {
        if (!IsInitialized)
        {
            Log.Info("Failed to Initialize the Facebook SDK");
            return;
        }
        LogAppEvent("game_start", 1, null);
        ActivateApp();
    }

    private bool CheckAvailable(string operation)
    {
        var isAvailable = fbAppId.Length > 0 && IsInitialized;
        if (!isAvailable)
            GlobalManager.LogException(new InvalidOperationException($"Facebook {operation} failue"));
        return isAvailable;
    }

    private void SignIn(string operation, string permissions, UIEventCallback cb)
    {
        if (CheckAvailable(operation))
            SendRequest("LogIn", permissions, user => cb(JsonTree.Create("error", "ok", "id", user.GetString("id"))));
    }

    private void Post(string kind, string method, JsonTree? content, UIEventCallback? cb)
    {
        if (!m_isReady || content is null)
            Log.Error(m_isReady ? "is not support " + kind : "not ready");
        else if (isLoggedIn)
            SendRequest(method, content.ToString(), cb);
        else
            CallFBReadPermissionsLogin(_ => SendRequest(method, content.ToString(), cb));
    }
}
