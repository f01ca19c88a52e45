namespace Movra.Game;

/// <summary>
/// The notice of the network and of the start: a title and a text; during maintenance it counts down to its end.
/// </summary>
public sealed class UICommonTip : XUI
{
    public const string Screen = "CommonTipUI";

    private JsonTree m_ps = JsonTree.Empty;
    private int m_count;
    private Label label_content = null!;

    public UICommonTip()
    {
        modal = MODAL_TYPE.MODAL_WITH_DARK;
        startsAtOnce = true;
    }

    /// <summary>Shows a notice of two text keys.</summary>
    /// <param name="cb">Called when it closes, however that is; also when another notice takes its place.</param>
    /// <param name="data">The server's reply, which may tell of a maintenance.</param>
    public static void ShowUI(string title, string content, UIEventCallback? cb, string? errorCode = null,
        JsonTree? data = null) =>
            UIMgr.instance.ShowUI(
                Screen, JsonTree.Create("title", title, "content", content, "callback", cb, "errorCode", errorCode,
                    "data", data));

    /// <summary>
    /// As <see cref="ShowUI"/>, for the end of the player's session. A change of scene, which would close it, comes to its
    /// own end first.
    /// </summary>
    public static void ShowEnd(string content, UIEventCallback cb)
    {
        var player = GlobalManager.main_actor;
        GlobalManager.instance.StartRoutine(Run());

        IEnumerator Run()
        {
            yield return Wait.Until(static () => !UICloudLoading.IsChanging && !LoadingMgr.instance.isLoading);
            if (ReferenceEquals(player, GlobalManager.main_actor))
                ShowUI("word_FriendlyNotice", content, cb);
        }
    }

    /// <summary>As <see cref="ShowUI"/>; the routine ends when the player has closed it.</summary>
    public static IEnumerator ShowCommonTipAsync(string title, string content, string? errorCode = null)
    {
        var closed = false;
        ShowUI(title, content, _ => closed = true, errorCode);
        while (!closed)
            yield return null;
        yield return "ok";
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var replaced = m_ps;
        m_ps = e.ps;
        var (title, content) = (m_ps.GetString("title"), m_ps.GetString("content"));
        m_count = m_ps.GetInt("data.maintenace_info.t1");
        if (m_count > 0)
            (title, content) = ("update_title2", m_ps.GetString("data.maintenace_info.key"));
        FindChild("Bg")?.SetActive(UIMgr.instance.openingUICount == 1 || UIMgr.instance.IsUIActive("LogoUI"));
        xLabel("title").SetTextKey(title);
        label_content.SetTextKey(content);
        if (m_ps.GetString("errorCode", null) is { } code)
            label_content.Text += $"(ERROR CODE:{code})";
        m_waitInterval = 1;
        StartSmartUpdate();
        // Whoever waits for the notice before this one would wait for ever. Last, as the callback may show yet another.
        TellClosed(replaced);
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        var closed = m_ps;
        m_ps = JsonTree.Empty;
        TellClosed(closed);
    }

    protected override void OnStart()
    {
        base.OnStart();
        label_content = xLabel("content");
    }

    protected override void SmartUpdate()
    {
        if (m_count <= 0 || m_ps.GetString("data.maintenace_info.key") is not { Length: > 0 } key)
            return;
        var left = XCountdown.GetTimeString(XCountdown.MODE.H_M_S, m_count--, "", "");
        label_content.Text = $"{Localization.Get(key)}\n{Localization.Get("update_time3")}{left}";
    }

    private static void TellClosed(JsonTree notice) =>
        notice.GetUIEventCallback("callback")?.Invoke(JsonTree.Empty);
}
