namespace Movra.Game;

/// <summary>
/// Shows the servers' notice before the login. While the servers are closed, its button quits the game.
/// </summary>
public class UINotice : XUI
{
    private JsonTree m_notice = JsonTree.Empty;

    public UINotice() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    private bool AreServersOpen => m_notice.GetString("status", "ok") == "ok";

    /// <param name="notice">"title" and "content" of the notice, and the "status" of the servers.</param>
    public static void Show(JsonTree notice) => UIMgr.instance.ShowUI("NoticeUI", notice);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_notice = e.ps;
        xLabel("report_title").Text = m_notice.GetString("title");
        xLabel("report").Text = m_notice.GetString("content");
        xButton("ok").SetTextKey(AreServersOpen ? "s_ok" : "s_exit_game");
        xButton("ok").SetListener(OnOk);
    }

    /// <summary>Does nothing, because the player has to press the button.</summary>
    public override void OnEscape()
    {
    }

    private void OnOk()
    {
        if (AreServersOpen)
        {
            UpdateState.GoToLogin();
            return;
        }
        Log.Info("the servers are closed: " + m_notice.GetString("status"));
        GlobalManager.instance.Quit();
    }
}
