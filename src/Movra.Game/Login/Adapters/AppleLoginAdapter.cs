/*
 * Runs the sign-in as a request whose answer comes back through an event. StartInitLogin has to
 * run first, or StartLogin returns "state_error". StartLogin then returns "event_mode", and
 * OnLoginSuccess turns the answer into an account and fires it for AccountMgr and other listeners.
 * What the account contains depends on AccountMgr's loginActionType.
 */
namespace Movra.Game;

/// <summary>Signs in with an Apple account, or only verifies it.</summary>
public sealed class AppleLoginAdapter : XSmartBehaviour, ILoginAdapter
{
    private const string Service = "SignInWithApple";
    private const string SignedInCode = "1";
    private const string NotSupportedCode = "2";

    /// <summary>
    /// Reused for every answer, so it is cleared before filling; otherwise the "as_id" of an
    /// earlier login would remain in a later verification.
    /// </summary>
    private readonly JsonTree m_loginResult = new();
    private LOGIN_ADAPTER_STATE m_state;

    public static AppleLoginAdapter instance => GlobalManager.sdk_node.CheckAddComponent<AppleLoginAdapter>();

    public string GetLoginPlatformName() => Service;

    public bool isSupportAppleSignIn() => DeviceInfo.Current.Services.CallWithResult(Service, "IsSupported") == "true";

    public IEnumerator StartInitLogin(JsonTree ps)
    {
        m_state = LOGIN_ADAPTER_STATE.READY;
        yield return null;
    }

    public IEnumerator StartLogin(JsonTree req)
    {
        Log.Info("StartLogin");
        if (m_state != LOGIN_ADAPTER_STATE.READY)
        {
            yield return JsonTree.Create("error", "state_error");
            yield break;
        }
        Log.Info("do apple sign in");
        UINetworkLoading.Show("");
        // An answer that can't be parsed becomes a tree with only an error code. An unavailable
        // service gives "2", which leads to the "no_support_Apple" message; other errors are
        // passed on unchanged.
        DeviceInfo.Current.Services.Request(Service, "Login", "", (error, answer) => OnLoginSuccess(
            JsonTree.Parse(answer)
                ?? JsonTree.Create("error", error == DesktopServices.NotAvailable ? NotSupportedCode : error)));
        yield return JsonTree.Create("error", "event_mode");
    }

    /// <summary>
    /// Called when the sign-in has succeeded or failed. In both cases it fires "third_party_login_on_success" with the
    /// account, whose id is empty after a failure.
    /// </summary>
    /// <param name="args">The result code as "error", and the account as "userInfo".</param>
    public void OnLoginSuccess(JsonTree args)
    {
        UINetworkLoading.Hide("");
        var (code, user) = (args.GetString("error"), args.GetSubJsonTree("userInfo", JsonTree.Empty)!);
        // Read when the answer arrives, so loginActionType must not change while a sign-in is
        // pending.
        var isVerifying = AccountMgr.instance.loginActionType == enLoginActionType.Verify;
        var deviceId = AccountMgr.GetDeviceUniqueIdentifier();
        var accountId = user.GetString("userId");
        Log.Info($"ios login success! {user.GetString("error")}  ,{code}");
        m_loginResult.Clear();
        if (code == SignedInCode)
        {
            Log.Info("Sign in with Apple type = " + AccountMgr.instance.loginActionType);
            // Verifying reports the Apple account itself as "userID"; logging in reports the
            // device's id there and adds the Apple account as "as_id".
            m_loginResult["userID"] = isVerifying ? accountId : deviceId;
            if (!isVerifying)
                m_loginResult["as_id"] = accountId;
            m_loginResult["user_name"] = user.GetString("displayName");
            m_loginResult["token"] = user.GetString("idToken");
        }
        else
        {
            m_loginResult["userID"] = m_loginResult["user_name"] = m_loginResult["token"] = "";
            Log.Warning("AppleLoginAdapter error " + code);
            UIMgr.instance.ShowMessage(
                code == NotSupportedCode ? "no_support_Apple" : isVerifying ? "cancel_sign_apple" : "s_guest_login");
        }
        m_loginResult["login_platform_id"] = Service;
        m_loginResult["login_d_uid"] = deviceId;
        GlobalManager.instance.eventService.FireEvent("third_party_login_on_success", m_loginResult);
    }

    protected override void OnCreated() => Log.Info("start init prime ios login");
}
