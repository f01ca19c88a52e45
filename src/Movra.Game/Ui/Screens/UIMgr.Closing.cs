namespace Movra.Game;

public partial class UIMgr
{
    /// <summary>Closes a screen. It stays cached for the next time.</summary>
    public void CloseUI(string name)
    {
        if (FindUI(name) is not { } go)
            return;
        CheckCloseUI(go);
        var wasActive = go.ActiveSelf && !IsLeaving(go);
        UIOpenRecordMgr.instance.RemoveUIRecord(go);
        SetUIVisible(go, false);
        if (!wasActive)
            return;
        if (go.GetComponent<XUI>() is { } ui)
            ui.TimesClosed++;
        eventService.FireEvent("ui_close." + name, JsonTree.Create("ui_name", name));
    }

    /// <summary>Hides a screen without telling anybody: it will come back.</summary>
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

    /// <summary>Destroys every screen and forgets what was open.</summary>
    public void ResetAllUI()
    {
        UIOpenRecordMgr.instance.ClearUIRecord();
        Destroy(static _ => true);
        m_recentlyUseUIList.Clear();
        m_curShowUIList.Clear();
        s_currentUI = null;
    }

    /// <summary>As <see cref="ResetAllUI()"/>, but for one screen.</summary>
    public void ResetAllUI(string exceptui)
    {
        UIOpenRecordMgr.instance.ClearUIRecord(exceptui);
        UIShowQueueMgr.instance.Clear();
        m_recentlyUseUIList.RemoveAll(ui => ui == null || ui.uiName != exceptui);
        Destroy(name => name != exceptui);
        if (s_currentUI == null)
            m_curShowUIList.Clear();
    }

    /// <summary>Forgets and destroys one screen.</summary>
    public void DestoryUI(XUI ui)
    {
        m_recentlyUseUIList.Remove(ui);
        m_uiMap.Remove(ui.uiName);
        // One that was hidden by a step back still counts as open.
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
