namespace Movra.Game;

public partial class UIMgr
{
    /// <summary>Closes a screen. It stays cached for the next time it is opened.</summary>
    public void CloseUI(string name)
    {
        if (FindUI(name) is not { } go)
            return;
        CheckCloseUI(go);
        var wasActive = go.ActiveSelf && !IsClosing(go);
        UIOpenRecordMgr.instance.RemoveUIRecord(go);
        SetUIVisible(go, false);
        if (!wasActive)
            return;
        if (go.GetComponent<XUI>() is { } ui)
            ui.TimesClosed++;
        eventService.FireEvent("ui_close." + name, JsonTree.Create("ui_name", name));
    }

    /// <summary>Hides a screen for a while: it stays in the history, and no "ui_close" event is fired.</summary>
    public void SystemCloseUI(string name)
    {
        if (FindUI(name) is { } go)
            SetUIVisible(go, false);
    }

    /// <summary>Closes every window that is open now.</summary>
    public void ClosePanelUI()
    {
        foreach (var window in openingUI.ToArray())
        {
            if (!window.IsDying)
                CloseUI(window.Name);
            openingUI.Remove(window);
        }
    }

    public void CloseAllUI()
    {
        foreach (var name in m_uiMap.Keys.ToArray())
            CloseUI(name);
    }

    /// <summary>Destroys every screen and clears the history.</summary>
    public void ResetAllUI()
    {
        UIOpenRecordMgr.instance.ClearUIRecord();
        Destroy(static _ => true);
        m_recentlyUseUIList.Clear();
        m_curShowUIList.Clear();
        s_currentUI = null;
    }

    /// <summary>Destroys every screen except one, and clears the history and the queue of popups.</summary>
    public void ResetAllUI(string exceptui)
    {
        UIOpenRecordMgr.instance.ClearUIRecord(exceptui);
        UIShowQueueMgr.instance.Clear();
        m_recentlyUseUIList.RemoveAll(ui => ui == null || ui.uiName != exceptui);
        Destroy(name => name != exceptui);
        if (s_currentUI == null)
            m_curShowUIList.Clear();
    }

    /// <summary>Destroys one screen and removes it from the cache.</summary>
    public void DestoryUI(XUI ui)
    {
        m_recentlyUseUIList.Remove(ui);
        m_uiMap.Remove(ui.uiName);
        // Removes the screen from the lists of open screens, where it remains if it was hidden by going back.
        CheckCloseUI(ui.Object);
        Log.Info("destroy unactive ui " + ui.uiName);
        Destroy(ui.Object);
    }

    private void Destroy(Func<string, bool> isChosen)
    {
        foreach (var (name, go) in m_uiMap.ToArray())
        {
            if (!isChosen(name))
                continue;
            m_uiMap.Remove(name);
            CheckCloseUI(go);
            m_curShowUIList.Remove(go);
            if (s_currentUI == go)
                s_currentUI = null;
            Destroy(go);
        }
    }
}
