namespace Movra.Game;

/// <summary>Signs in with an account of the phone's game service.</summary>
public sealed class GooglePlayGameAdapter : AnonymousSignInAdapter
{
    public static GooglePlayGameAdapter instance => GetOrCreate<GooglePlayGameAdapter>();

    protected override string Service => "com.pelmo.xgoogle.XGameServiceFragment";

    public override string GetLoginPlatformName() => "google-play";

    public override IEnumerator StartLogout()
    {
        var wasReady = m_state == LOGIN_ADAPTER_STATE.READY;
        yield return base.StartLogout();
        if (wasReady)
            UpdateState.GoToLogin();
    }

    /// <summary>
    /// Called when the service has signed a player in. Logs in to the game only if the game has asked for it, because
    /// the service also signs players in on its own.
    /// </summary>
    [Callable]
    public void XPlayGameServiceSigninSuccessCallback(string result_json)
    {
        if (ReadAccount(result_json, "Id") is not { } account)
            return;
        m_error = "ok";
        if (IsLoginWaiting)
            LoginSuccess(account);
    }

    [Callable]
    public void XPlayGameServiceSigninErrorCallback(string error) => LoginFail(error);

    [Callable]
    public void XPlayGameServiceSignOutCallback(string ret_msg) => OnSignedOut(ret_msg);

    private void LoginFail(string error)
    {
        m_error = error;
        Log.Warning("play games sign-in: " + error);
    }
}
