namespace Movra.Game;

/// <summary>Signs in to external accounts, in order to log in with them, bind them or switch to them.</summary>
public class AccountMgr : XSmartBehaviour
{
    public static AccountMgr instance { get; private set; } = null!;

    /// <summary>Whether the next sign-in logs the player in or only verifies an account.</summary>
    [NotInTemplate]
    public enLoginActionType loginActionType { get; set; }

    /// <summary>Called once, with the next account that is verified.</summary>
    [NotInTemplate]
    public UIEventCallback? m_verifyCb { get; set; }

    /// <summary>Returns the unique id of this installation of the game.</summary>
    public static string GetDeviceUniqueIdentifier() => DeviceInfo.Current.UniqueId;

    /// <summary>
    /// Shows the player an error of a login service, except for codes that need no message, such as a cancelled login.
    /// </summary>
    public static void ShowLoginError(string error)
    {
        Log.Info("login: " + error);
        if (error is "initing" or "init_error")
            UIMgr.instance.ShowMessage("s_login_platform_not_inited");
        else if (error is not ("state_error" or "login_cancelled" or "event_mode"))
            UIMgr.instance.ShowMessage(error);
    }

    /// <summary>Starts signing in to an external account.</summary>
    /// <param name="type">The service: "google", "facebook", "HW" or "AS". No other service is available.</param>
    public void GetAccountLoginID(string type, UIEventCallback? cb, enLoginActionType actionType)
    {
        (loginActionType, m_verifyCb) = (actionType, cb);
        StartRoutine(GetAccountLoginIDAsync(type));
    }

    /// <summary>
    /// Starts a service's sign-in. The event "third_party_login_on_success" delivers the account later.
    /// </summary>
    public IEnumerator GetAccountLoginIDAsync(string type)
    {
        ILoginAdapter? adapter = type switch
        {
            "google" => GoogleAuthAdapter.instance,
            "facebook" => FBAdapter.instance,
            "HW" => HmsSignInAdapter.instance,
            "AS" => AppleLoginAdapter.instance,
            _ => null,
        };
        if (adapter is null)
        {
            ShowLoginError(DesktopServices.NotAvailable);
            yield break;
        }
        yield return StartRoutine(adapter.StartInitLogin(new JsonTree()));
        var login = this.StartStepRoutine<JsonTree>(adapter.StartLogin(new JsonTree()));
        yield return login.routineHandle;
        ShowLoginError(login.Value?.GetString("error") ?? "state_error");
    }

    public void On_third_party_login_on_success(XEvent e)
    {
        if (loginActionType != enLoginActionType.Verify || m_verifyCb is not { } verified)
            return;
        m_verifyCb = null;
        verified(e.ps);
    }

    /// <summary>
    /// Asks the server whether an account belongs to a player, and shows a message if it doesn't. The callback gets
    /// "ok" or "failue" as "result".
    /// </summary>
    public void CheckFidIsExist(string accountId, UIEventCallback cb) => GlobalManager.requestMgr.Request(
        "UserAction.checkBindingExist", JsonTree.Create("fid", accountId), (_, _, error, reply) =>
    {
        var exists = error == "ok" && reply.GetInt("is_exist") == 1;
        if (!exists)
            UIMgr.instance.ShowMessage(Localization.Get("account_binding_tips14"));
        cb(JsonTree.Create("result", exists ? "ok" : "failue"));
    }, isHandleError: true);

    /// <summary>Opens the game's page in the app store.</summary>
    public void GoToMarketDetail() => GoogleAuthAdapter.instance.GoToMarketDetail();

    protected override void OnCreated() => instance = this;
}
