namespace Movra.Game;

/// <summary>Shows popups that open by themselves, one after another. Popups with priority come first.</summary>
public sealed class UIShowQueueMgr : XSmartBehaviour
{
    /// <summary>The popups with priority, the most important at the end. All others are shown after them.</summary>
    private static readonly List<string> m_sort_list =
        ["LordLevelUpUI", "FirstStoredUI", "VIPLevelUpUI", "ShowLotteryHeroUI", "TaskRewardUI", "FirstStoredRewardUI"];

    private readonly List<UIShowMsg> m_show_list = [];
    private bool m_is_set_next_frame;
    private UIShowMsg? m_shown;

    /// <summary>Whether the current popup still hasn't been in front for a whole frame.</summary>
    private bool m_isUnseen;

    private int m_openingFrame;

    public static UIShowQueueMgr instance { get; private set; } = null!;

    /// <summary>
    /// Whether popups have to wait. A scene change would close them. They would cover flying rewards, or an island that
    /// joins the city, and replace an open message box.
    /// </summary>
    private static bool MustWait => UICloudLoading.IsHiding || LoadingMgr.instance.isLoading
        || UIMgr.instance.IsUIActive(UITaskReward.Screen) || UIMgr.instance.IsUIActive("MessageBox")
        || (UIMain.inCity && CTOMapController.Current is { isShowOn: true });

    /// <summary>
    /// Queues a screen. A screen that is already queued keeps its position and gets the new arguments.
    /// </summary>
    public void ShowUI(string name, JsonTree? jt)
    {
        var msg = new UIShowMsg(name, jt);
        if (m_show_list.IndexOf(msg) is var index and >= 0)
            m_show_list[index] = msg;
        else
            m_show_list.Add(msg);
        NextFrameShowUI();
    }

    /// <summary>Returns the arguments of a queued screen; null if the screen isn't queued.</summary>
    public JsonTree? FindQueuedArguments(string name) =>
        m_show_list.IndexOf(new UIShowMsg(name, null)) is var index and >= 0 ? m_show_list[index].Msg : null;

    public void NextFrameShowUI()
    {
        if (m_is_set_next_frame || m_shown != null)
            return;
        m_is_set_next_frame = true;
        NextFrame(_ =>
        {
            m_is_set_next_frame = false;
            _ShowUI();
        });
    }

    public void Clear()
    {
        m_shown = null;
        m_show_list.Clear();
    }

    protected override void OnCreated() => instance = this;

    protected override void OnStart() => UIMgr.instance.eventService.SetEventListener("ui_close", this, e =>
    {
        if (m_shown is { } closed && e.ps.GetString("ui_name") == closed.Name)
            _ShowUI();
    });

    /// <summary>
    /// Continues the queue if the current popup was hidden instead of closed, or if popups had to wait. Also records
    /// when the player has seen the current popup.
    /// </summary>
    protected override void OnRenderFrameUpdate()
    {
        if (m_shown is { } popup && !UIMgr.instance.IsUIActive(popup.Name))
        {
            // Queues the popup again if the player hasn't seen it, because another screen that was still loading has
            // covered or hidden it.
            if (m_isUnseen)
                m_show_list.Insert(0, popup);
            _ShowUI();
        }
        else if (m_shown == null && m_show_list.Count > 0)
        {
            NextFrameShowUI();
        }
        else if (m_isUnseen && Time.Frame > m_openingFrame + 1 && m_shown is { } shown
            && (UIMgr.IsOverlay(shown.Name) || UIMgr.instance.GetCurrentUI()?.uiName == shown.Name))
        {
            m_isUnseen = false;
        }
    }

    /// <summary>Shows the next popup. Popups that can't be opened are skipped.</summary>
    private void _ShowUI()
    {
        m_shown = null;
        while (m_shown == null && m_show_list.Count > 0 && !MustWait)
        {
            var next = m_show_list.MaxBy(static msg => m_sort_list.IndexOf(msg.Name));
            m_show_list.Remove(next);
            m_shown = next;
            (m_isUnseen, m_openingFrame) = (true, Time.Frame);
            if (UIMgr.instance.ShowUI(next.Name, next.Msg) == null)
                m_shown = null;
        }
    }
}
