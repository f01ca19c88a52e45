namespace Movra.Game;

public partial class KuvUserPlatformLoginState
{
    private const string IdentityRejected = "tcp_msg_10011";
    private const string NewVersion = "s_core_update_prompt";

    /// <summary>A step between the sign-in and the city failed: tells the player and begins anew.</summary>
    private void OnLoginBreak(XEvent e)
    {
        var (error, method) = (e.ps.GetString("error"), e.ps.GetString("Method"));
        var progress = UIUpdate.curCodeText;
        Log.Info(e.eventName);
        GlobalManager.LogException(
            new IOException($"Error Login   error={error}   method:{method}"), JsonTree.Create("progress", progress));
        loginCount++;
        GlobalManager.requestMgr.EndSession();
        // A guest who is rejected would be the next one too, without end.
        if (error == IdentityRejected && LoginIdentity.platform != "mobile")
        {
            Log.Error(error);
            LoginIdentity.Forget();
            TryAgain();
        }
        else if (e.ps.GetInt("msgPop") == 1)
        {
            // A kingdom that turns the player away would do so at every try.
            m_world = "";
            Tell(error, null, e.ps.GetSubJsonTree("info"), error == NewVersion ? UpdateState.OpenUpdatePage : TryAgain);
        }
        else
        {
            Tell("tcp_msg_10012", progress, null, TryAgain);
        }
    }

    private void Tell(string content, string? errorCode, JsonTree? data, Action closed) =>
        UICommonTip.ShowUI("word_FriendlyNotice", content, _ =>
        {
            loginState = LoginState.None;
            closed();
        }, errorCode, data);

    private void TryAgain()
    {
        loginState = LoginState.None;
        // A player who closes the form of the next sign-in needs the title's buttons, not a bar that stands still.
        if (!ResourceManager.serverConfig.GetBool("auto_enter_game"))
            UIPlatformLogin.Show(this);
        EnterGame();
    }
}
