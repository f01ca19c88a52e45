/*
 * Collects an id and a password for the callback given to Show. The callback travels in the event
 * data as "cb", and OnShow picks it up before Login can use it.
 */
namespace Movra.Game;

/// <summary>Asks the player for the id and the password of an account.</summary>
public class UIKestrumLogin : XUI
{
    private XCallbackFunc? m_cb;

    public UIKestrumLogin() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public static void Show(XCallbackFunc cb)
    {
        UIMgr.instance.ShowUI("KestrumLoginUI", JsonTree.Create("cb", cb));
        Log.Info("uimgr show KestrumLoginUI ");
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        xWidget<TextInput>("UID").Text = PreferenceStore.Current.GetString(KestrumPlatformAdapter.LastAccountKey);
        m_cb = e.ps.GetObject("cb") as XCallbackFunc;
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        Log.Info("uimgr close KestrumLoginUI ");
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("Login").SetListener(Login);
        // Submitting the password field does the same as pressing the button.
        xWidget<TextInput>("PW").Submitted = _ => Login();
    }

    private void Login()
    {
        // Written on each attempt, before the id is checked, so it changes even if the id is empty
        // and the callback isn't invoked.
        ResourceManager.serverConfig["level_debug"] = xWidget<Toggle>("LevelDebug").Value;
        if (xWidget<TextInput>("UID").Text is { Length: > 0 } uid)
            m_cb?.Invoke(JsonTree.Create("error", "ok", "fid", uid, "pw", xWidget<TextInput>("PW").Text));
    }
}
