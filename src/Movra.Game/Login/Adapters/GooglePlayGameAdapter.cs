namespace Movra.Game;

/// <summary>Signs in with the player's account of the phone's game service.</summary>
public sealed class GooglePlayGameAdapter : AnonymousSignInAdapter
{
    public static GooglePlayGameAdapter instance => InstanceOf<GooglePlayGameAdapter>();

    protected override string Service => "com.pelmo.xgoogle.XGameServiceFragment";

    public override string GetLoginPlatformName() => "google-play";

    public override IEnumerator StartLogout()
    {
        var wasReady = m_state == LOGIN_ADAPTER_STATE.READY;
        yield return base.StartLogout();
        if (wasReady)
            UpdateState.GoToLogin();
    }

    /// <summary>The service also tells of players who signed in by themselves; that starts no login.</summary>
    [Callable]
    public void XPlayGameServiceSigninSuccessCallback(string result_json)
    {
        if (TakeAccount(result_json, "Id") is not { } player)
            return;
        m_error = "ok";
        if (IsLoginWaiting)
            LoginSuccess(player);
    }

    [Callable]
    public void XPlayGameServiceSigninErrorCallback(string error) => LoginFail(error);

    [Callable]
    public void XPlayGameServiceSignOutCallback(string ret_msg) => SignedOut(ret_msg);

    private void LoginFail(string error)
    {
        m_error = error;
        Log.Warning("play games sign-in: " + error);
    }
}
