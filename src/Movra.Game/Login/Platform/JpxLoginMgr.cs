namespace Movra.Game;

/// <summary>Calls the game maker's own account platform: registers accounts, signs in and pays.</summary>
public sealed class JpxLoginMgr
{
    private const string UrlPrefix = "pelmoUserMgr/";

    private string m_userID = "";
    private IJpxPlatformListener? m_listener;

    public static JpxLoginMgr instance => GameHost.Current.GetService<JpxLoginMgr>();

    /// <summary>Shows the login screen; the listener receives the result.</summary>
    public void StartLogin(IJpxPlatformListener listener)
    {
        m_listener = listener;
        var isGuest = JpxAccount.login_mode == JpxAccount.Guest && JpxAccount.username.Length > 0
            && JpxAccount.password.Length > 0;
        UIMgr.instance.ShowUI(isGuest ? "PelmoBindLoginUI" : "LoginUI");
    }

    /// <summary>
    /// Lets the player bind an account to the game progress of an earlier identity. The listener receives the result.
    /// </summary>
    public void StartBind(string earlierUserID, IJpxPlatformListener listener)
    {
        m_listener = listener;
        UIMgr.instance.ShowUI("PelmoBindActor2UI", JsonTree.Create("userID", earlierUserID));
    }

    /// <summary>Deletes the stored account, but keeps the device's guest account.</summary>
    public IEnumerator Logout()
    {
        JpxAccount.Store("", "", "");
        yield return null;
    }

    /// <summary>Signs in with the device's guest account, which is registered the first time.</summary>
    public void LoginAsGuest()
    {
        if (JpxAccount.guest_username.Length == 0 || JpxAccount.guest_password.Length == 0)
            JpxRequestRegister("", "", JpxAccount.Guest);
        else
            JpxRequestLogin(JpxAccount.guest_username, JpxAccount.guest_password, JpxAccount.Guest);
    }

    /// <param name="login_mode">"jpx", or "guest" with an empty name and password, which the platform then
    /// generates.</param>
    public void JpxRequestRegister(string username, string password, string login_mode) => Send(
        "register", JsonTree.Create("username", username, "password", password, "login_mode", login_mode),
        (error, reply) =>
    {
        if (error != "ok")
        {
            OnLoginReturn(error, "", "");
            return;
        }
        var userID = reply.GetString("userID");
        if (login_mode == JpxAccount.Guest)
        {
            (username, password) = (reply.GetString("username"), reply.GetString("password"));
            JpxAccount.StoreGuest(userID, username, password);
        }
        JpxAccount.Store(username, password, login_mode);
        m_userID = userID;
        OnLoginReturn("ok", userID, reply.GetString("token"));
    });

    /// <param name="login_mode">Stored with the account if the login succeeds.</param>
    public void JpxRequestLogin(string username, string password, string login_mode) => Send(
        "login", JsonTree.Create("username", username, "password", password), (error, reply) =>
    {
        if (error != "ok")
        {
            OnLoginReturn(error, "", "");
            return;
        }
        m_userID = reply.GetString("userID");
        // Called before the account is stored, because the listener reads the previous account's login_mode.
        OnLoginReturn("ok", m_userID, reply.GetString("token"));
        JpxAccount.Store(username, password, login_mode);
    });

    /// <summary>Binds an account to a player of the game, and signs in with it.</summary>
    /// <param name="form">"username" and "password" of the account, and the data that identifies the player.</param>
    public void RequestBind(string method, JsonTree form) =>
        GlobalManager.requestMgr.Request("/" + UrlPrefix + method, form, (_, _, _, reply) =>
        {
            JpxAccount.Store(form.GetString("username"), form.GetString("password"), "");
            OnLoginReturn("ok", reply.GetString("userID"), reply.GetString("token"));
        });

    public void RequestChangePassword(string username, string old_password, string new_password, StdCallbackFunc cb) =>
        SendNewPassword(
            "changePassword",
            JsonTree.Create("username", username, "old_password", old_password, "new_password", new_password), cb);

    /// <summary>
    /// Requests a security code. It lets the player set a new password once, without knowing the old one.
    /// </summary>
    public void RequestSecurityCode(string username, string password, Action<string> cb) =>
        SendOrShowError("securityCode", JsonTree.Create("username", username, "password", password),
            reply => cb(reply.GetString("security_code")));

    public void RequestResetPassword(string username, string security_code, string new_password, StdCallbackFunc cb) =>
        SendNewPassword(
            "resetPassword",
            JsonTree.Create("username", username, "security_code", security_code, "new_password", new_password), cb);

    public void OnLoginReturn(string error, string userID, string token) =>
        m_listener?.OnLoginReturn(error, userID, token);

    /// <param name="request">The order as "userdata", and its "price".</param>
    public void StartPay(JsonTree request, IJpxPlatformListener listener)
    {
        m_listener = listener;
        Send("pay", request, (error, _) => listener.OnPayReturn(m_userID, error));
    }

    /// <summary>
    /// Sends a new password. If the server accepts it, also updates the passwords stored on this device.
    /// </summary>
    private static void SendNewPassword(string method, JsonTree form, StdCallbackFunc cb) =>
        SendOrShowError(method, form, _ =>
    {
        var (username, password) = (form.GetString("username"), form.GetString("new_password"));
        if (JpxAccount.username == username)
            JpxAccount.Store(username, password, JpxAccount.login_mode);
        if (JpxAccount.guest_username == username)
            JpxAccount.StoreGuest(JpxAccount.login_d_uid, username, password);
        cb();
    });

    /// <summary>
    /// Sends a request. If it fails, shows the player the error instead of calling <paramref name="onSuccess"/>.
    /// </summary>
    private static void SendOrShowError(string method, JsonTree form, Action<JsonTree> onSuccess) =>
        Send(method, form, (error, reply) =>
    {
        if (error == "ok")
            onSuccess(reply);
        else
            UIMgr.instance.ShowMessage(error);
    });

    private static void Send(string method, JsonTree form, Action<string, JsonTree> onReply) =>
        GlobalManager.requestMgr.Request(UrlPrefix + method, form, (_, _, error, reply) => onReply(error, reply),
            isHandleError: true);
}
