namespace Movra.Game;

public partial class KuvUserPlatformLoginState
{
    private const string IdentityRejected = "tcp_msg_10011";
    private const string NewVersion = "s_core_update_prompt";

    /// <summary>
    /// Called when a step between the sign-in and the city has failed. Tells the player and starts the sign-in again.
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
        // A rejected guest isn't replaced: the next guest would have the same id and be rejected again, endlessly.
        if (error == IdentityRejected && LoginIdentity.platform != "mobile")
        {
            Log.Error(error);
            LoginIdentity.Forget();
            RestartSignIn();
        }
        else if (e.ps.GetInt("msgPop") == 1)
        {
            // Forget the chosen kingdom, which might refuse the player again at every attempt.
            m_world = "";
            ShowFailure(error, null, e.ps.GetSubJsonTree("info"), error == NewVersion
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
        // Show the title screen again: if the player closes the next sign-in form, its buttons are needed instead of
        // the progress bar.
        if (!ResourceManager.serverConfig.GetBool("auto_enter_game"))
            UIPlatformLogin.Show(this);
        EnterGame();
    }
}
