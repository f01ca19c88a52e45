namespace Movra.Game;

/// <summary>
/// Base class of adapters that sign in with an account on the phone, or anonymously with the device's id.
/// </summary>
public abstract class AnonymousSignInAdapter : PhoneSignInAdapter
{
    private const string LoginMode = "login_mode";
    private const string Default = "0";
    private const string Anonymous = "1";
    private const string Chosen = "2";

    private string m_loginMode = Default;

    /// <summary>"ok", or the last error that the service reported.</summary>
    protected string m_error = "ok";

    public override IEnumerator StartLogin(JsonTree req)
    {
        m_loginMode = PreferenceStore.Current.GetString(LoginMode, Default);
        if (m_loginMode == Anonymous)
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
            m_loginMode = Chosen;
        }
        yield return SignIn();
    }

    public override IEnumerator StartLogout()
    {
        if (m_state == LOGIN_ADAPTER_STATE.READY)
            PreferenceStore.Current.SetString(LoginMode, Default);
        return base.StartLogout();
    }

    /// <summary>Signs in with the device's id instead of an account.</summary>
    public void AnonymityLogin()
    {
        var device = AccountMgr.GetDeviceUniqueIdentifier();
        LoginSuccess(JsonTree.Create(
            "error", m_error, "userID", device, "login_d_uid", device, "login_platform_id", GetLoginPlatformName()));
    }

    public override void LoginSuccess(JsonTree ps)
    {
        PreferenceStore.Current.SetString(LoginMode, m_loginMode);
        base.LoginSuccess(ps);
    }
}
