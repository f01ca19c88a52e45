namespace Movra.Game;

/// <summary>Shows popups that open by themselves, one after another. Popups with priority come first.</summary>
public sealed class UIShowQueueMgr : XSmartBehaviour
{
    /// <summary>The popups with priority, the most important at the end. All others are shown after them.</summary>
    private static readonly List<string> s_priorityPopups =
        ["LordLevelUpUI", "FirstStoredUI", "VIPLevelUpUI", "ShowLotteryHeroUI", "TaskRewardUI", "FirstStoredRewardUI"];

    private readonly List<UIShowMsg> m_queue = [];
    private bool m_isScheduled;
    private UIShowMsg? m_currentPopup;

    /// <summary>Whether the current popup still hasn't been in front for a whole frame.</summary>
    private bool m_isUnseen;

    private int m_openingFrame;

    public static UIShowQueueMgr instance { get; private set; } = null!;

    /// <summary>
    /// Whether popups have to wait: during a scene change, which would close them, and while they would cover flying
    /// rewards or an island that joins the city, or replace an open message box.
    /// </summary>
    private static bool MustWait => UICloudLoading.IsCoveringScreen || LoadingMgr.instance.isLoading
        || UIMgr.instance.IsUIActive(UITaskReward.Screen) || UIMgr.instance.IsUIActive("HangUpRewardUI")
        || UIMgr.instance.IsUIActive("MessageBox")
        || (UIMain.inCity && CTOMapController.Current is { isShowOn: true });

    /// <summary>
    /// Queues a screen. A screen that is already queued keeps its position and gets the new arguments.
    /// </summary>
    public void ShowUI(string name, JsonTree? arguments)
    {
        var popup = new UIShowMsg(name, arguments);
        if (m_queue.IndexOf(popup) is var index and >= 0)
            m_queue[index] = popup;
        else
            m_queue.Add(popup);
        NextFrameShowUI();
    }

    /// <summary>Returns the arguments of a queued screen; null if the screen isn't queued.</summary>
    public JsonTree? FindQueuedArguments(string name) =>
        m_queue.IndexOf(new UIShowMsg(name, null)) is var index and >= 0 ? m_queue[index].Msg : null;

    public void NextFrameShowUI()
    {
        if (m_isScheduled || m_currentPopup != null)
            return;
        m_isScheduled = true;
        NextFrame(_ =>
        {
            m_isScheduled = false;
            ShowNextPopup();
        });
    }

    public void Clear()
    {
        m_currentPopup = null;
        m_queue.Clear();
    }

    protected override void OnCreated() => instance = this;

    protected override void OnStart() => UIMgr.instance.eventService.SetEventListener("ui_close", this, e =>
    {
        if (m_currentPopup is { } closed && e.ps.GetString("ui_name") == closed.Name)
            ShowNextPopup();
    });

    /// <summary>
    /// Continues the queue if the current popup was hidden instead of closed, or if popups had to wait. Also records
    /// when the player has seen the current popup.
    /// </summary>
    protected override void OnRenderFrameUpdate()
    {
        if (m_currentPopup is { } popup && !UIMgr.instance.IsUIActive(popup.Name))
        {
            // Queues the popup again if the player hasn't seen it, because a screen that finished loading later has
            // covered or hidden it.
            if (m_isUnseen)
                m_queue.Insert(0, popup);
            ShowNextPopup();
        }
        else if (m_currentPopup == null && m_queue.Count > 0)
        {
            NextFrameShowUI();
        }
        else if (m_isUnseen && Time.Frame > m_openingFrame + 1 && m_currentPopup is { } openPopup
            && (UIMgr.IsOverlay(openPopup.Name) || UIMgr.instance.GetCurrentUI()?.uiName == openPopup.Name))
        {
            m_isUnseen = false;
        }
    }

    /// <summary>Shows the next popup. Popups that can't be opened are skipped.</summary>
    private void ShowNextPopup()
    {
        m_currentPopup = null;
        while (m_currentPopup == null && m_queue.Count > 0 && !MustWait)
        {
            var next = m_queue.MaxBy(static popup => s_priorityPopups.IndexOf(popup.Name));
            m_queue.Remove(next);
            m_currentPopup = next;
            (m_isUnseen, m_openingFrame) = (true, Time.Frame);
            if (UIMgr.instance.ShowUI(next.Name, next.Msg) == null)
                m_currentPopup = null;
        }
    }
}
