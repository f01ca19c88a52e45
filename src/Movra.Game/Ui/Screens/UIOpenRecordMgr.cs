namespace Movra.Game;

/// <summary>The history of opened screens: full screens, each with the screens opened on top of it.</summary>
public sealed class UIOpenRecordMgr
{
    private readonly List<UIOpenRecord> m_fullScreenUIRecordList = [];
    private readonly List<UIOpenRecord> m_waitOpenUIList = [];

    public static UIOpenRecordMgr instance => GameHost.Current.GetService<UIOpenRecordMgr>();

    public void Init() => m_fullScreenUIRecordList.Clear();

    public void ClearUIRecord() => m_fullScreenUIRecordList.Clear();

    /// <summary>Removes all records except those of one screen.</summary>
    public void ClearUIRecord(string exceptui) =>
        m_fullScreenUIRecordList.RemoveAll(record => record.uiName != exceptui);

    /// <summary>Records a screen that has just been shown.</summary>
    public void AddUIRecord(SceneObject screen, JsonTree? cfg)
    {
        if (screen.GetComponent<XUI>() is not { } ui)
            return;
        if (ui.isFullScreenType)
            UIOpenRecord.AddUIOpenRecord(m_fullScreenUIRecordList, ui.uiName, cfg);
        else if (m_fullScreenUIRecordList is [.., var last])
            last.AddSubUI(ui.uiName, cfg);
    }

    /// <summary>Removes the record of a screen that is being closed.</summary>
    public void RemoveUIRecord(SceneObject screen)
    {
        if (screen.GetComponent<XUI>() is not { } ui)
            return;
        if (ui.isFullScreenType)
            UIOpenRecord.RemoveUIOpenRecord(m_fullScreenUIRecordList, ui.uiName);
        else if (m_fullScreenUIRecordList is [.., var last])
            last.RemoveSubUI(ui.uiName);
    }

    /// <summary>Adds a screen to those that <see cref="ShowWaitUIAsync"/> shows.</summary>
    public void AddWaitOpenUI(string uiName, JsonTree? cfg) =>
        UIOpenRecord.AddUIOpenRecord(m_waitOpenUIList, uiName, cfg);

    /// <summary>Removes and returns the record of the screen opened last.</summary>
    public UIOpenRecord? PopLastUI()
    {
        if (m_fullScreenUIRecordList is not [.., var last])
            return null;
        if (last.PopSubUI() is { } subScreen)
            return subScreen;
        m_fullScreenUIRecordList.RemoveAt(m_fullScreenUIRecordList.Count - 1);
        return last;
    }

    public bool IsInHistoryList(XUI ui) => m_fullScreenUIRecordList.Exists(record => record.Contains(ui));

    /// <summary>
    /// Called when a full screen is shown. If it is the last in the history, reopens the screen that was last open on
    /// top of it.
    /// </summary>
    public void ShowSubUI(SceneObject screen)
    {
        if (m_fullScreenUIRecordList is [.., var last] && screen.GetComponent<XUI>()?.uiName == last.uiName
            && last.PopSubUI() is { } subScreen)
            UIMgr.instance.ShowUI(subScreen.uiName, subScreen.cfg, isRestore: true);
    }

    /// <summary>
    /// Closes the screen opened last and shows the one before it. If it was the only one, shows the main city and
    /// starts to exit the game.
    /// </summary>
    public void BackToLastUI() => GlobalManager.instance.StartRoutine(_BackToLastUIAsync());

    public IEnumerator BackToLastUIAsync()
    {
        yield return GlobalManager.instance.StartRoutine(_BackToLastUIAsync());
    }

    /// <summary>Shows the screen opened last again, or the main city if the history is empty.</summary>
    public void ShowLastUI() => GlobalManager.instance.StartRoutine(_ShowLastUIAsync());

    public IEnumerator ShowLastUIAsync() => _ShowLastUIAsync();

    /// <summary>Shows all screens added by <see cref="AddWaitOpenUI"/>.</summary>
    public IEnumerator ShowWaitUIAsync() => _ShowWaitUIAsync();

    public XUI? GetLastFullScreenUI() =>
        m_fullScreenUIRecordList is [.., var last]
            ? UIMgr.instance.FindUI(last.uiName)?.GetComponentInChildren<XUI>()
            : null;

    public List<UIOpenRecord> GetFullScreenUIRecordList() => m_fullScreenUIRecordList;

    public List<UIOpenRecord> GetWaitOpenUIList() => m_waitOpenUIList;

    private IEnumerator _BackToLastUIAsync()
    {
        if (PopLastUI() is { } closed)
        {
            var isHistoryEmpty = m_fullScreenUIRecordList.Count == 0;
            UIMgr.instance.SystemCloseUI(closed.uiName);
            yield return GlobalManager.instance.StartRoutine(_ShowLastUIAsync());
            if (!isHistoryEmpty)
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
        // The record is removed first, because showing the screen adds it again.
        if (last.PopSubUI() is not { } subScreen)
        {
            m_fullScreenUIRecordList.Remove(last);
            yield return Show(last.uiName, last.cfg);
            yield break;
        }
        if (!UIMgr.instance.IsUIActive(last.uiName))
            yield return Show(last.uiName, last.cfg);
        yield return Show(subScreen.uiName, subScreen.cfg);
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
