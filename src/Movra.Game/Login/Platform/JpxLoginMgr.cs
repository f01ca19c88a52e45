namespace Movra.Game;

/// <summary>The maker's own account platform: registers accounts, signs them in and pays.</summary>
public sealed class JpxLoginMgr
{
    private const string Module = "pelmoUserMgr/";

    private string m_userID = "";
    private IJpxPlatformListener? m_listener;

    public static JpxLoginMgr instance => GameHost.Current.Service<JpxLoginMgr>();

    /// <summary>Lets the player sign in; the listener hears of it.</summary>
    public void StartLogin(IJpxPlatformListener listener)
    {
        m_listener = listener;
        var isGuest = JpxAccount.login_mode == JpxAccount.Guest && JpxAccount.username.Length > 0
            && JpxAccount.password.Length > 0;
        UIMgr.instance.ShowUI(isGuest ? "PelmoBindLoginUI" : "LoginUI");
    }

    /// <summary>Lets the player tie an account to the player of an older identity.</summary>
    public void StartBind(string platformUserID, IJpxPlatformListener listener)
    {
        m_listener = listener;
        UIMgr.instance.ShowUI("PelmoBindActor2UI", JsonTree.Create("userID", platformUserID));
    }

    /// <summary>A step routine that forgets the account, but not the device's guest account.</summary>
    public IEnumerator Logout()
    {
        JpxAccount.Keep("", "", "");
        yield return null;
    }

    /// <summary>Signs in as the device's guest, who is made at the first time.</summary>
    public void LoginAsGuest()
    {
        if (JpxAccount.guest_username.Length == 0 || JpxAccount.guest_password.Length == 0)
            JpxRequestRegister("", "", JpxAccount.Guest);
        else
            JpxRequestLogin(JpxAccount.guest_username, JpxAccount.guest_password, JpxAccount.Guest);
    }

    /// <param name="login_mode">"jpx", or "guest" with neither name nor password: the platform makes them up.</param>
    public void JpxRequestRegister(string username, string password, string login_mode) => Send(
        "register", JsonTree.Create("username", username, "password", password, "login_mode", login_mode),
        (error, info) =>
    {
        if (error != "ok")
        {
            OnLoginReturn(error, "", "");
            return;
        }
        var userID = info.GetString("userID");
        if (login_mode == JpxAccount.Guest)
        {
            (username, password) = (info.GetString("username"), info.GetString("password"));
            JpxAccount.KeepGuest(userID, username, password);
        }
        JpxAccount.Keep(username, password, login_mode);
        m_userID = userID;
        OnLoginReturn("ok", userID, info.GetString("token"));
    });

    /// <param name="login_mode">Kept with the account after a success.</param>
    public void JpxRequestLogin(string username, string password, string login_mode) => Send(
        "login", JsonTree.Create("username", username, "password", password), (error, info) =>
    {
        if (error != "ok")
        {
            OnLoginReturn(error, "", "");
            return;
        }
        m_userID = info.GetString("userID");
        // The listener still sees how the former account came about.
        OnLoginReturn("ok", m_userID, info.GetString("token"));
        JpxAccount.Keep(username, password, login_mode);
    });

    /// <summary>Ties an account to a player of the game and signs in with it.</summary>
    /// <param name="form">"username" and "password" of the account, and what tells the player.</param>
    public void RequestBind(string method, JsonTree form) =>
        GlobalManager.requestMgr.Request("/" + Module + method, form, (_, _, _, info) =>
        {
            JpxAccount.Keep(form.GetString("username"), form.GetString("password"), "");
            OnLoginReturn("ok", info.GetString("userID"), info.GetString("token"));
        });

    public void RequestChangePassword(string username, string old_password, string new_password, StdCallbackFunc cb) =>
        RequestPassword(
            "changePassword",
            JsonTree.Create("username", username, "old_password", old_password, "new_password", new_password), cb);

    /// <summary>Asks for a code that will stand in for the password once, should the player forget that.</summary>
    public void RequestSecurityCode(string username, string password, Action<string> cb) =>
        Ask("securityCode", JsonTree.Create("username", username, "password", password),
            info => cb(info.GetString("security_code")));

    public void RequestResetPassword(string username, string security_code, string new_password, StdCallbackFunc cb) =>
        RequestPassword(
            "resetPassword",
            JsonTree.Create("username", username, "security_code", security_code, "new_password", new_password), cb);

    public void OnLoginReturn(string error, string userID, string token) =>
        m_listener?.OnLoginReturn(error, userID, token);

    /// <param name="request">The order as "userdata" and its "price".</param>
    public void StartPay(JsonTree request, IJpxPlatformListener listener)
    {
        m_listener = listener;
        Send("pay", request, (error, _) => listener.OnPayReturn(m_userID, error));
    }

    /// <summary>The device keeps the new password where it kept the old one.</summary>
    private static void RequestPassword(string method, JsonTree form, StdCallbackFunc cb) => Ask(method, form, _ =>
    {
        var (username, password) = (form.GetString("username"), form.GetString("new_password"));
        if (JpxAccount.username == username)
            JpxAccount.Keep(username, password, JpxAccount.login_mode);
        if (JpxAccount.guest_username == username)
            JpxAccount.KeepGuest(JpxAccount.login_d_uid, username, password);
        cb();
    });

    /// <summary>The player is told of a failure; the form stays open for another try.</summary>
    private static void Ask(string method, JsonTree form, Action<JsonTree> done) => Send(method, form, (error, info) =>
    {
        if (error == "ok")
            done(info);
        else
            UIMgr.instance.ShowMessage(error);
    });

    private static void Send(string method, JsonTree form, Action<string, JsonTree> answered) =>
        GlobalManager.requestMgr.Request(Module + method, form, (_, _, error, info) => answered(error, info),
            isHandleError: true);
}
