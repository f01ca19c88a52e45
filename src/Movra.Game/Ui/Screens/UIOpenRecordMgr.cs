namespace Movra.Game;

/// <summary>
/// The history of the screens that the player went through: full screens, each with what was opened on top of it.
/// </summary>
public sealed class UIOpenRecordMgr
{
    private readonly List<UIOpenRecord> m_fullScreenUIRecordList = [];
    private readonly List<UIOpenRecord> m_waitOpenUIList = [];

    public static UIOpenRecordMgr instance => GameHost.Current.Service<UIOpenRecordMgr>();

    public void Init() => m_fullScreenUIRecordList.Clear();

    public void ClearUIRecord() => m_fullScreenUIRecordList.Clear();

    /// <summary>Forgets all screens but one.</summary>
    public void ClearUIRecord(string exceptui) =>
        m_fullScreenUIRecordList.RemoveAll(record => record.uiName != exceptui);

    /// <summary>Records a screen that has just been shown.</summary>
    public void AddUIRecord(SceneObject go, JsonTree? cfg)
    {
        if (go.GetComponent<XUI>() is not { } ui)
            return;
        if (ui.isFullScreenType)
            UIOpenRecord.AddUIOpenRecord(m_fullScreenUIRecordList, ui.uiName, cfg);
        else if (m_fullScreenUIRecordList is [.., var last])
            last.AddSubUI(ui.uiName, cfg);
    }

    /// <summary>Forgets a screen that is being closed.</summary>
    public void RemoveUIRecord(SceneObject go)
    {
        if (go.GetComponent<XUI>() is not { } ui)
            return;
        if (ui.isFullScreenType)
            UIOpenRecord.RemoveUIOpenRecord(m_fullScreenUIRecordList, ui.uiName);
        else if (m_fullScreenUIRecordList is [.., var last])
            last.RemoveSubUI(ui.uiName);
    }

    /// <summary>Notes a screen for <see cref="ShowWaitUIAsync"/>.</summary>
    public void AddWaitOpenUI(string uiName, JsonTree? cfg) =>
        UIOpenRecord.AddUIOpenRecord(m_waitOpenUIList, uiName, cfg);

    /// <summary>Takes off the screen that was opened last.</summary>
    public UIOpenRecord? PopLastUI()
    {
        if (m_fullScreenUIRecordList is not [.., var last])
            return null;
        if (last.PopSubUI() is { } sub)
            return sub;
        m_fullScreenUIRecordList.RemoveAt(m_fullScreenUIRecordList.Count - 1);
        return last;
    }

    public bool IsInHistoryList(XUI ui) => m_fullScreenUIRecordList.Exists(record => record.Contains(ui));

    /// <summary>Opens again what lay on top of a full screen that is shown again.</summary>
    public void ShowSubUI(SceneObject go)
    {
        if (m_fullScreenUIRecordList is [.., var last] && go.GetComponent<XUI>()?.uiName == last.uiName
            && last.PopSubUI() is { } sub)
            UIMgr.instance.ShowUI(sub.uiName, sub.cfg, isRestore: true);
    }

    /// <summary>Leaves the screen that was opened last for the one before it.</summary>
    public void BackToLastUI() => GlobalManager.instance.StartRoutine(_BackToLastUIAsync());

    public IEnumerator BackToLastUIAsync()
    {
        yield return GlobalManager.instance.StartRoutine(_BackToLastUIAsync());
    }

    /// <summary>Shows the screen that was opened last again.</summary>
    public void ShowLastUI() => GlobalManager.instance.StartRoutine(_ShowLastUIAsync());

    public IEnumerator ShowLastUIAsync() => _ShowLastUIAsync();

    /// <summary>Shows all screens that were noted to wait.</summary>
    public IEnumerator ShowWaitUIAsync() => _ShowWaitUIAsync();

    public XUI? GetLastFullScreenUI() =>
        m_fullScreenUIRecordList is [.., var last]
            ? UIMgr.instance.FindUI(last.uiName)?.GetComponentInChildren<XUI>()
            : null;

    public List<UIOpenRecord> GetFullScreenUIRecordList() => m_fullScreenUIRecordList;

    public List<UIOpenRecord> GetWaitOpenUIList() => m_waitOpenUIList;

    private IEnumerator _BackToLastUIAsync()
    {
        if (PopLastUI() is { } left)
        {
            var wasLast = m_fullScreenUIRecordList.Count == 0;
            UIMgr.instance.SystemCloseUI(left.uiName);
            yield return GlobalManager.instance.StartRoutine(_ShowLastUIAsync());
            if (!wasLast)
                yield break;
        }
        if (UserPlatformMgr.instance.currentLoginAdapter is { } adapter)
            yield return GlobalManager.instance.StartRoutine(adapter.StartExitGame());
    }

    private IEnumerator _ShowLastUIAsync()
    {
        if (m_fullScreenUIRecordList is not [.., var last])
        {
            yield return Show("MainCityUI", JsonTree.Empty, false);
            yield break;
        }
        // Showing a screen records it again.
        if (last.PopSubUI() is not { } sub)
        {
            m_fullScreenUIRecordList.Remove(last);
            yield return Show(last.uiName, last.cfg);
            yield break;
        }
        if (!UIMgr.instance.IsUIActive(last.uiName))
            yield return Show(last.uiName, last.cfg);
        yield return Show(sub.uiName, sub.cfg);
    }

    private IEnumerator _ShowWaitUIAsync()
    {
        for (int i = 0, count = m_waitOpenUIList.Count; i < count && i < m_waitOpenUIList.Count; i++)
        {
            var record = m_waitOpenUIList[i];
            var wasActive = UIMgr.instance.IsUIActive(record.uiName);
            yield return Show(record.uiName, record.cfg);
            if (!wasActive)
                yield return Show(record.uiName, record.cfg);
        }
        m_waitOpenUIList.Clear();
    }

    private static IEnumerator Show(string name, JsonTree? cfg, bool restore = true) =>
        UIMgr.instance.ShowUIAsync(name, cfg, restore);
}
