namespace Movra.Game;

public partial class UIMgr
{
    public void ShowMessageBox(string message, MessageBoxMode mode, List<string> customTexts, UIEventCallback? cb) =>
        ShowUI("MessageBox", JsonTree.Create("mode", (int)mode, "msg", message, "btnTexts", customTexts, "callback", cb));

    public void ShowOKMessageBox(string msg, StdCallbackFunc? ok_cb) =>
        ShowMessageBox(msg, MessageBoxMode.OK, "", Choice(ok_cb, null));

    public void ShowOKCancelMessageBox(string msg, StdCallbackFunc? ok_cb, StdCallbackFunc? cancel_cb, string tip = "") =>
        ShowMessageBox(msg, MessageBoxMode.OK_CANCEL, tip, Choice(ok_cb, cancel_cb));

    /// <summary>Shows a message that hides by itself.</summary>
    public void ShowMessage(string msg, bool show_icon = false) =>
        ShowUI("AutoHiddenMessageUI", JsonTree.Create("msg", msg, "show_icon", show_icon));

    private void ShowMessageBox(string message, MessageBoxMode mode, string tip, UIEventCallback cb) =>
        ShowUI("MessageBox", JsonTree.Create("mode", (int)mode, "msg", message, "callback", cb, "tip", tip));

    /// <summary>The first button is OK, whatever else happens is the other choice.</summary>
    private static UIEventCallback Choice(StdCallbackFunc? ok, StdCallbackFunc? other) =>
        answer => (answer.GetInt("btnIndex") == 1 ? ok : other)?.Invoke();
}
