namespace Movra.Game;

/// <summary>
/// Base class of adapters that sign in with an account on the phone, or anonymously with the device's id.
/// </summary>
public abstract class AnonymousSignInAdapter : DeviceSignInAdapter
{
    private const string LoginModeKey = "login_mode";
    private const string DefaultMode = "0";
    private const string AnonymousMode = "1";
    private const string AccountMode = "2";

    private string m_loginMode = DefaultMode;

    /// <summary>"ok", or the last error that the service reported.</summary>
    protected string m_error = "ok";

    public override IEnumerator StartLogin(JsonTree req)
    {
        m_loginMode = PreferenceStore.Current.GetString(LoginModeKey, DefaultMode);
        if (m_loginMode == AnonymousMode)
        {
            var dialog = this.StartStepRoutine<string>(
                UIMgr.instance.ShowOKCancelMessageBoxAsync("s_is_anonymity_login"));
            yield return dialog.routineHandle;
            if (dialog.Value == "ok")
            {
                AnonymityLogin();
                yield return JsonTree.Create("error", "event_mode");
                yield break;
            }
            m_loginMode = AccountMode;
        }
        yield return SignIn();
    }

    public override IEnumerator StartLogout()
    {
        if (m_state == LOGIN_ADAPTER_STATE.READY)
            PreferenceStore.Current.SetString(LoginModeKey, DefaultMode);
        return base.StartLogout();
    }

    /// <summary>Signs in with the device's id instead of an account.</summary>
    public void AnonymityLogin()
    {
        var deviceId = AccountMgr.GetDeviceUniqueIdentifier();
        LoginSuccess(JsonTree.Create(
            "error", m_error, "userID", deviceId, "login_d_uid", deviceId, "login_platform_id",
            GetLoginPlatformName()));
    }

    public override void LoginSuccess(JsonTree account)
    {
        PreferenceStore.Current.SetString(LoginModeKey, m_loginMode);
        base.LoginSuccess(account);
    }
}
