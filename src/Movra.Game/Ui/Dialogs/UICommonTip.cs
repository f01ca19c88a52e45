namespace Movra.Game;

/// <summary>
/// Shows a notice with a title and a text, for example about a network error. During server maintenance, the notice
/// counts down to the end of the maintenance.
/// </summary>
public sealed class UICommonTip : XUI
{
    public const string Screen = "CommonTipUI";

    private JsonTree m_notice = JsonTree.Empty;
    private int m_secondsLeft;
    private Label label_content = null!;

    public UICommonTip()
    {
        modal = MODAL_TYPE.MODAL_WITH_DARK;
        startsAtOnce = true;
    }

    /// <summary>Shows a notice. Title and content are text keys.</summary>
    /// <param name="cb">Called when the notice closes for any reason, including when another notice replaces
    /// it.</param>
    /// <param name="data">The server's reply, which may announce maintenance.</param>
    public static void ShowUI(string title, string content, UIEventCallback? cb, string? errorCode = null,
        JsonTree? data = null) =>
            UIMgr.instance.ShowUI(
                Screen, JsonTree.Create("title", title, "content", content, "callback", cb, "errorCode", errorCode,
                    "data", data));

    /// <summary>
    /// Tells the player that his session has ended, unless he has signed out meanwhile. Waits for the end of any scene
    /// change first, because a scene change would close the notice.
    /// </summary>
    public static void ShowSessionEnd(string content, UIEventCallback cb)
    {
        var player = GlobalManager.main_actor;
        GlobalManager.instance.StartRoutine(WaitAndShow());

        IEnumerator WaitAndShow()
        {
            yield return Wait.Until(static () => !UICloudLoading.IsClosingOrClosed && !LoadingMgr.instance.isLoading);
            if (ReferenceEquals(player, GlobalManager.main_actor))
                ShowUI("word_FriendlyNotice", content, cb);
        }
    }

    /// <summary>
    /// Shows a notice as <see cref="ShowUI"/> does. The coroutine ends when the notice has been closed.
    /// </summary>
    public static IEnumerator ShowCommonTipAsync(string title, string content, string? errorCode = null)
    {
        var isClosed = false;
        ShowUI(title, content, _ => isClosed = true, errorCode);
        while (!isClosed)
            yield return null;
        yield return "ok";
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var replacedNotice = m_notice;
        m_notice = e.ps;
        var (title, content) = (m_notice.GetString("title"), m_notice.GetString("content"));
        m_secondsLeft = m_notice.GetInt("data.maintenace_info.t1");
        if (m_secondsLeft > 0)
            (title, content) = ("update_title2", m_notice.GetString("data.maintenace_info.key"));
        FindChild("Bg")?.SetActive(UIMgr.instance.openingUICount == 1 || UIMgr.instance.IsUIActive("LogoUI"));
        xLabel("title").SetTextKey(title);
        label_content.SetTextKey(content);
        if (m_notice.GetString("errorCode", null) is { } code)
            label_content.Text += $"(ERROR CODE:{code})";
        m_waitInterval = 1;
        StartSmartUpdate();
        // Calls the replaced notice's callback, so that its caller doesn't wait for ever. This comes last, because the
        // callback may show another notice.
        NotifyClosed(replacedNotice);
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        var closedNotice = m_notice;
        m_notice = JsonTree.Empty;
        NotifyClosed(closedNotice);
    }

    protected override void OnStart()
    {
        base.OnStart();
        label_content = xLabel("content");
    }

    protected override void SmartUpdate()
    {
        if (m_secondsLeft <= 0 || m_notice.GetString("data.maintenace_info.key") is not { Length: > 0 } key)
            return;
        var timeLeft = XCountdown.GetTimeString(XCountdown.MODE.H_M_S, m_secondsLeft--, "", "");
        label_content.Text = $"{Localization.Get(key)}\n{Localization.Get("update_time3")}{timeLeft}";
    }

    private static void NotifyClosed(JsonTree notice) =>
        notice.GetUIEventCallback("callback")?.Invoke(JsonTree.Empty);
}
