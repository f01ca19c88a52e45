namespace Movra.Game;

public partial class KuvUserPlatformLoginState
{
    private const string IdentityRejectedError = "tcp_msg_10011";
    private const string NewVersionError = "s_core_update_prompt";

    /// <summary>
    /// Called when a step between the sign-in and the city has failed. Usually shows a message, then starts the sign-in
    /// again.
    /// </summary>
    private void OnLoginBreak(XEvent e)
    {
        var (error, method) = (e.ps.GetString("error"), e.ps.GetString("Method"));
        var progress = UIUpdate.curCodeText;
        Log.Info(e.eventName);
        GlobalManager.LogException(
            new IOException($"Error Login   error={error}   method:{method}"), JsonTree.Create("progress", progress));
        loginCount++;
        GlobalManager.requestMgr.EndSession();
        // Don't replace a rejected guest ("mobile"): the next guest would have the same id and be rejected again,
        // endlessly.
        if (error == IdentityRejectedError && LoginIdentity.platform != "mobile")
        {
            Log.Error(error);
            LoginIdentity.Forget();
            RestartSignIn();
        }
        else if (e.ps.GetInt("msgPop") == 1)
        {
            // Forget the chosen kingdom, which might refuse the player again at every attempt.
            m_world = "";
            ShowFailure(error, null, e.ps.GetSubJsonTree("info"), error == NewVersionError
                ? UpdateState.OpenUpdatePage : RestartSignIn);
        }
        else
        {
            ShowFailure("tcp_msg_10012", progress, null, RestartSignIn);
        }
    }

    private void ShowFailure(string content, string? errorCode, JsonTree? data, Action onClosed) =>
        UICommonTip.ShowUI("word_FriendlyNotice", content, _ =>
        {
            loginState = LoginState.None;
            onClosed();
        }, errorCode, data);

    private void RestartSignIn()
    {
        loginState = LoginState.None;
        // Show the title screen instead of the progress bar, because the player needs its buttons after closing the
        // next sign-in form.
        if (!ResourceManager.serverConfig.GetBool("auto_enter_game"))
            UIPlatformLogin.Show(this);
        EnterGame();
    }
}
