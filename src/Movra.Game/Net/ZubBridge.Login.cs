namespace Movra.Game;

public partial class ZubBridge
{
    private const string LoginMethod = "IndexAction.index";

    /// <summary>Returns the server's code for a login platform. An empty name means the platform used last.</summary>
    public static string GetUIDType(string type)
    {
        if (type.Length == 0)
            type = PreferenceStore.Current.GetString("login_platform_id");
        return type switch
        {
            "" or "mobile" => "GU",
            "google" => "GP",
            "facebook" => "FB",
            "apple" => "GC",
            "SignInWithApple" => "AS",
            _ => type,
        };
    }

    /// <summary>
    /// Signs the player in, trying the server's URLs until one succeeds. The routine's result is the server's reply. If
    /// the login fails, the routine has no result and fires "Login_Process_Break".
    /// </summary>
    /// <param name="msg">The form, to which the fields of the login are added.</param>
    /// <param name="world">The kingdom to sign in to; empty for the player's current one.</param>
    public IEnumerator Login(JsonTree msg, string world = "")
    {
        access_token = "";
        var user = GlobalManager.instance.userInfo;
        var id = user.GetString("userID");
        var password = user.GetString("userPW") is { Length: > 0 } storedPassword ? storedPassword : id;
        AddLoginFields(msg, id, password, GetUIDType(user.GetString("login_platform_id")));
        if (world.Length > 0)
            msg["world"] = world;
        msg["madid"] = GoogleAdsMgr.adsId;
        msg["android_device_token"] = FirebaseMgr.s_firebase_token;

        ResourceManager.ResetUrl();
        var urlCount = ResourceManager.GetUrls("server_url").Count;
        for (var attempt = 1; ; attempt++)
        {
            var login = this.StartStepRoutine<ReqResult>(SendLogin(msg));
            yield return login.routineHandle;
            var (error, res) = login.Value!;
            if (error == "ok")
            {
                if (attempt > 1)
                    GlobalManager.LogException(
                        new IOException("change serverUrl login Success:" + ResourceManager.serverUrl),
                        activelyReport: true);
                StoreSession(res);
                ResourceManager.SetServerUrl(res);
                Log.Info("access_token" + Secrets.Mask(res.ToString()));
                yield return res;
                yield break;
            }
            if (attempt >= urlCount || error == "handshake_failure")
            {
                Log.Error(error);
                FireLoginBreak("Method", LoginMethod, "error", error, "msgPop", res.GetInt("msgPop"));
                yield break;
            }
            ResourceManager.ChangeServerUrl(-1);
        }
    }

    /// <summary>
    /// Signs a game master in as another player. Unlike <see cref="Login"/>, tries only the current URL.
    /// </summary>
    /// <param name="msg">The form, which has to contain "admintouid", "worldid" and "adminsid".</param>
    public IEnumerator LoginGMTest(JsonTree msg)
    {
        access_token = "";
        var id = GlobalManager.instance.userInfo.GetString("userID");
        AddLoginFields(msg, id, id, GetUIDType(""));
        var login = this.StartStepRoutine<ReqResult>(SendLogin(msg));
        yield return login.routineHandle;
        var (error, res) = login.Value!;
        if (error != "ok")
        {
            Log.Error(error);
            FireLoginBreak("Method", LoginMethod, "error", error);
            yield break;
        }
        StoreSession(res);
        yield return res;
    }

    private static void AddLoginFields(JsonTree msg, string id, string password, string platformCode)
    {
        var version = VersionNo.core_version_string;
        msg["platform"] = UserPlatformMgr.curLoginChannelID;
        msg["uid"] = id;
        msg["fid"] = id;
        msg["pw"] = password;
        msg["name"] = GlobalManager.instance.userInfo.GetString("user_name");
        msg["uid_type"] = platformCode;
        msg["reg"] = 1;
        msg["qvtreg"] = 1;
        // Servers require the field but ignore its value.
        msg["pf_access_token"] = "123";
        msg["device"] = 2;
        msg["h5"] = 1;
        msg["channel"] = ResourceManager.clientConfig.GetString("channel");
        msg["lang"] = LocalizationMgr.languageShortCode;
        msg["device_lang"] = LocalizationMgr.os_lang_short;
        msg["mb_version"] = version;
        msg["version"] = version;
        msg["packageName"] = DeviceInfo.Current.PackageId;
        msg["ref_platform"] = XUtil.GetRefPlatform();
    }

    private static void FireLoginBreak(params ReadOnlySpan<object?> details) =>
        GlobalManager.instance.eventService.FireEvent(CommonEventName.Login_Process_Break, JsonTree.Create(details));

    private IEnumerator SendLogin(JsonTree msg) => RequestAsync(
        LoginMethod, new JsonTree(), query_data: msg, php_script: "index.php", isHandleError: true,
        isHandleNetError: true);

    private void StoreSession(JsonTree reply)
    {
        access_token = reply.GetString("access_token");
        socket_ticket = reply.GetString("socket_ticket");
    }
}
