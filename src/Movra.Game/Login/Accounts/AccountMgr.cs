namespace Movra.Game;

/// <summary>Signs in outside accounts, to bind them to the player's or to switch to them.</summary>
public class AccountMgr : XSmartBehaviour
{
    public static AccountMgr instance { get; private set; } = null!;

    /// <summary>Who hears of the next sign-in: the login state, or whoever verifies an account.</summary>
    [NotInTemplate]
    public enLoginActionType loginActionType { get; set; }

    /// <summary>Hears of the next account that is verified, once.</summary>
    [NotInTemplate]
    public UIEventCallback? m_verifyCb { get; set; }

    /// <summary>The same on each start, and known to this device only.</summary>
    public static string GetDeviceUniqueIdentifier() => DeviceInfo.Current.UniqueId;

    /// <summary>Tells the player why a login service signed nobody in, unless the player knows.</summary>
    public static void TellLoginError(string error)
    {
        Log.Info("login: " + error);
        if (error is "initing" or "init_error")
            UIMgr.instance.ShowMessage("s_login_platform_not_inited");
        else if (error is not ("state_error" or "login_cancelled" or "event_mode"))
            UIMgr.instance.ShowMessage(error);
    }

    /// <summary>Signs an outside account in.</summary>
    /// <param name="type">The service: "google", "facebook", "HW", "AS" or "GC".</param>
    public void GetAccountLoginID(string type, UIEventCallback? cb, enLoginActionType actionType)
    {
        (loginActionType, m_verifyCb) = (actionType, cb);
        StartRoutine(GetAccountLoginIDAsync(type));
    }

    /// <summary>
    /// A step routine that starts the sign-in of a service. The event "third_party_login_on_success" tells the account.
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
            TellLoginError(DesktopServices.NotAvailable);
            yield break;
        }
        yield return StartRoutine(adapter.StartInitLogin(new JsonTree()));
        var login = this.StartStepRoutine<JsonTree>(adapter.StartLogin(new JsonTree()));
        yield return login.routineHandle;
        TellLoginError(login.Value?.GetString("error") ?? "state_error");
    }

    public void On_third_party_login_on_success(XEvent e)
    {
        if (loginActionType != enLoginActionType.Verify || m_verifyCb is not { } verified)
            return;
        m_verifyCb = null;
        verified(e.ps);
    }

    /// <summary>
    /// Asks whether an account leads to a player. The callback gets "ok" as "result" if so; else the player is told.
    /// </summary>
    public void CheckFidIsExist(string fid, UIEventCallback cb) => GlobalManager.requestMgr.Request(
        "UserAction.checkBindingExist", JsonTree.Create("fid", fid), (_, _, error, info) =>
    {
        var exists = error == "ok" && info.GetInt("is_exist") == 1;
        if (!exists)
            UIMgr.instance.ShowMessage(Localization.Get("account_binding_tips14"));
        cb(JsonTree.Create("result", exists ? "ok" : "failue"));
    }, isHandleError: true);

    /// <summary>Opens the game's page in the store.</summary>
    public void GoToMarketDetail() => GoogleAuthAdapter.instance.GoToMarketDetail();

    protected override void OnCreated() => instance = this;
}
