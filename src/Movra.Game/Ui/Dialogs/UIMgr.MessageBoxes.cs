namespace Movra.Game;

public partial class UIMgr
{
    /// <summary>
    /// The notices that still have to scroll through <see cref="UIHorseRaceLamp"/>. They are kept here because that
    /// screen may be destroyed before they are shown.
    /// </summary>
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
        ShowMessageBox(msg, MessageBoxMode.OK, CreateButtonCallback(ok_cb, null));

    public void ShowOKCancelMessageBox(string msg, StdCallbackFunc? ok_cb, StdCallbackFunc? cancel_cb,
        string tip = "") =>
            ShowMessageBox(msg, MessageBoxMode.OK_CANCEL, CreateButtonCallback(ok_cb, cancel_cb), tip);

    public void ShowOKCancelCloseMessageBox(string msg, StdCallbackFunc? ok_cb, StdCallbackFunc? cancel_cb,
        string tip = "") =>
            ShowMessageBox(msg, MessageBoxMode.OK_CANCLE_CLOSE, CreateButtonCallback(ok_cb, cancel_cb), tip);

    public void ShowCloseCustomMessageBox(
        string msg, StdCallbackFunc? ok_cb, StdCallbackFunc? cancel_cb, string tip = "",
        List<string>? customTexts = null, List<string>? customImgs = null) =>
        ShowMessageBox(msg, MessageBoxMode.OK_CANCLE_CLOSE_CUSTOM, customTexts, customImgs,
            CreateButtonCallback(ok_cb, cancel_cb), tip);

    public void ShowOKCancleCustomMessageBox(
        string msg, StdCallbackFunc? ok_cb, StdCallbackFunc? cancel_cb, string tip = "",
        List<string>? customTexts = null, List<string>? customImgs = null) =>
        ShowMessageBox(msg, MessageBoxMode.OK_CANCLE_CUSTOM, customTexts, customImgs,
            CreateButtonCallback(ok_cb, cancel_cb), tip);

    /// <summary>Shows a message. The coroutine's result is "ok" once the box has closed.</summary>
    public IEnumerator ShowOKMessageBoxAsync(string msg, string tip = "") =>
        WaitForAnswer(setAnswer =>
            ShowMessageBox(msg, MessageBoxMode.OK, _ => setAnswer("ok"), tip), defaultAnswer: "ok");

    /// <summary>Asks a question. The coroutine's result is "ok" or "cancel".</summary>
    public IEnumerator ShowOKCancelMessageBoxAsync(string msg) => WaitForAnswer(setAnswer =>
        ShowMessageBox(msg, MessageBoxMode.OK_CANCEL,
            answer => setAnswer(answer.GetInt("btnIndex") == 1 ? "ok" : "cancel")),
        defaultAnswer: "cancel");

    /// <summary>Asks for a login platform. The coroutine's result is the type of the chosen platform.</summary>
    public IEnumerator ShowLoginPlatformAsync() => WaitForAnswer(setAnswer =>
        ShowUI("SelectLoginPlatformUI",
            JsonTree.Create("cb", (UIEventCallback)(answer => setAnswer(answer.GetString("login_platform"))))));

    /// <summary>Shows a message that disappears by itself.</summary>
    public void ShowMessage(string msg, bool show_icon = false) =>
        ShowUI("AutoHiddenMessageUI", JsonTree.Create("msg", msg, "show_icon", show_icon));

    public void ShowCrossKLockedMessageBox(string message, int unlockTime) =>
        ShowUI("CrossKLockedMessageBox", JsonTree.Create("msg", message, "lockedTime", unlockTime));

    /// <summary>Scrolls a notice across the main screen.</summary>
    public void ShowHorseRaceLamp(JsonTree msg) => UIHorseRaceLamp.Enqueue(msg);

    /// <param name="defaultAnswer">The result if the message box closes without an answer. If null, the routine waits
    /// until there is an answer.</param>
    private IEnumerator WaitForAnswer(Action<Action<string>> showDialog, string? defaultAnswer = null)
    {
        var result = "";
        showDialog(answer => result = answer);
        while (result.Length == 0 && (defaultAnswer is null || IsUIActive("MessageBox")))
            yield return null;
        yield return result.Length > 0 ? result : defaultAnswer;
    }

    /// <summary>
    /// Creates a callback that calls <paramref name="ok"/> if the first button was pressed, and <paramref
    /// name="other"/> if not.
    /// </summary>
    private static UIEventCallback CreateButtonCallback(StdCallbackFunc? ok, StdCallbackFunc? other) =>
        answer => (answer.GetInt("btnIndex") == 1 ? ok : other)?.Invoke();
}
