namespace Movra.Game;

public partial class UIMgr
{
    /// <summary>Notices that have yet to run through the strip. They outlast that screen, but not the game.</summary>
    internal List<JsonTree> waitingNotices { get; } = [];

    public void ShowMessageBox(string message) => ShowMessageBox(message, MessageBoxMode.OK, (UIEventCallback?)null);

    public void ShowMessageBox(string message, MessageBoxMode mode, UIEventCallback? cb, string tip = "") =>
        ShowUI("MessageBox", JsonTree.Create("mode", (int)mode, "msg", message, "callback", cb, "tip", tip));

    public void ShowMessageBox(string message, MessageBoxMode mode, List<string>? customTexts, UIEventCallback? cb) =>
        ShowMessageBox(message, mode, customTexts, null, cb);

    public void ShowMessageBox(
        string message, MessageBoxMode mode, List<string>? customTexts, List<string>? customImgs, UIEventCallback? cb,
        string tip = "") =>
        ShowUI("MessageBox", JsonTree.Create(
            "mode", (int)mode, "msg", message, "btnTexts", customTexts, "btnImgs", customImgs, "callback", cb,
            "tip", tip));

    public void ShowOKMessageBox(string msg, StdCallbackFunc? ok_cb) =>
        ShowMessageBox(msg, MessageBoxMode.OK, Choice(ok_cb, null));

    public void ShowOKCancelMessageBox(string msg, StdCallbackFunc? ok_cb, StdCallbackFunc? cancel_cb,
        string tip = "") =>
            ShowMessageBox(msg, MessageBoxMode.OK_CANCEL, Choice(ok_cb, cancel_cb), tip);

    public void ShowOKCancelCloseMessageBox(string msg, StdCallbackFunc? ok_cb, StdCallbackFunc? cancel_cb,
        string tip = "") =>
            ShowMessageBox(msg, MessageBoxMode.OK_CANCLE_CLOSE, Choice(ok_cb, cancel_cb), tip);

    public void ShowCloseCustomMessageBox(
        string msg, StdCallbackFunc? ok_cb, StdCallbackFunc? cancel_cb, string tip = "",
        List<string>? customTexts = null, List<string>? customImgs = null) =>
        ShowMessageBox(msg, MessageBoxMode.OK_CANCLE_CLOSE_CUSTOM, customTexts, customImgs,
            Choice(ok_cb, cancel_cb), tip);

    public void ShowOKCancleCustomMessageBox(
        string msg, StdCallbackFunc? ok_cb, StdCallbackFunc? cancel_cb, string tip = "",
        List<string>? customTexts = null, List<string>? customImgs = null) =>
        ShowMessageBox(msg, MessageBoxMode.OK_CANCLE_CUSTOM, customTexts, customImgs, Choice(ok_cb, cancel_cb), tip);

    /// <summary>A step routine whose result is "ok" once the box is closed.</summary>
    public IEnumerator ShowOKMessageBoxAsync(string msg, string tip = "") =>
        WaitForAnswer(answered => ShowMessageBox(msg, MessageBoxMode.OK, _ => answered("ok"), tip), unanswered: "ok");

    /// <summary>A step routine whose result is "ok" or "cancel".</summary>
    public IEnumerator ShowOKCancelMessageBoxAsync(string msg) => WaitForAnswer(answered =>
        ShowMessageBox(msg, MessageBoxMode.OK_CANCEL,
            answer => answered(answer.GetInt("btnIndex") == 1 ? "ok" : "cancel")),
        unanswered: "cancel");

    /// <summary>A step routine whose result is the type of the login platform that the player chose.</summary>
    public IEnumerator ShowLoginPlatformAsync() => WaitForAnswer(answered =>
        ShowUI("SelectLoginPlatformUI",
            JsonTree.Create("cb", (UIEventCallback)(answer => answered(answer.GetString("login_platform"))))));

    /// <summary>Shows a message that hides by itself.</summary>
    public void ShowMessage(string msg, bool show_icon = false) =>
        ShowUI("AutoHiddenMessageUI", JsonTree.Create("msg", msg, "show_icon", show_icon));

    public void ShowCrossKLockedMessageBox(string message, int lockedTime) =>
        ShowUI("CrossKLockedMessageBox", JsonTree.Create("msg", message, "lockedTime", lockedTime));

    /// <summary>Lets an announcement run over the screen.</summary>
    public void ShowHorseRaceLamp(JsonTree msg) => UIHorseRaceLamp.Raise(msg);

    /// <param name="unanswered">
    /// The result once the message box has gone without an answer, as when another question took its place.
    /// </param>
    private IEnumerator WaitForAnswer(Action<Action<string>> ask, string? unanswered = null)
    {
        var result = "";
        ask(answer => result = answer);
        while (result.Length == 0 && (unanswered is null || IsUIActive("MessageBox")))
            yield return null;
        yield return result.Length > 0 ? result : unanswered;
    }

    /// <summary>The first button is OK, whatever else happens is the other choice.</summary>
    private static UIEventCallback Choice(StdCallbackFunc? ok, StdCallbackFunc? other) =>
        answer => (answer.GetInt("btnIndex") == 1 ? ok : other)?.Invoke();
}
