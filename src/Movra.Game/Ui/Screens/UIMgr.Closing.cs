namespace Movra.Game;

public partial class UIMgr
{
    /// <summary>Closes a screen. It stays cached for the next time it is opened.</summary>
    public void CloseUI(string name)
    {
        if (FindUI(name) is not { } screen)
            return;
        UntrackScreen(screen);
        var wasActive = screen.ActiveSelf && !IsClosing(screen);
        UIOpenRecordMgr.instance.RemoveUIRecord(screen);
        SetUIVisible(screen, false);
        if (!wasActive)
            return;
        if (screen.GetComponent<XUI>() is { } ui)
            ui.TimesClosed++;
        eventService.FireEvent("ui_close." + name, JsonTree.Create("ui_name", name));
    }

    /// <summary>Hides a screen for a while: it stays in the history, and no "ui_close" event is fired.</summary>
    public void SystemCloseUI(string name)
    {
        if (FindUI(name) is { } screen)
            SetUIVisible(screen, false);
    }

    /// <summary>Closes all open windows, which are the screens with a standard "Close" button.</summary>
    public void ClosePanelUI()
    {
        foreach (var window in m_openWindows.ToArray())
        {
            if (!window.IsBeingDestroyed)
                CloseUI(window.Name);
            m_openWindows.Remove(window);
        }
    }

    public void CloseAllUI()
    {
        foreach (var name in m_screens.Keys.ToArray())
            CloseUI(name);
    }

    /// <summary>Destroys every screen and clears the history.</summary>
    public void ResetAllUI()
    {
        UIOpenRecordMgr.instance.ClearUIRecord();
        DestroyScreens(static _ => true);
        m_recentScreens.Clear();
        m_openScreens.Clear();
        s_currentUI = null;
    }

    /// <summary>
    /// Destroys all screens except one, removes them from the history and clears the queue of popups.
    /// </summary>
    public void ResetAllUI(string exceptui)
    {
        UIOpenRecordMgr.instance.ClearUIRecord(exceptui);
        UIShowQueueMgr.instance.Clear();
        m_recentScreens.RemoveAll(ui => ui == null || ui.uiName != exceptui);
        DestroyScreens(name => name != exceptui);
        if (s_currentUI == null)
            m_openScreens.Clear();
    }

    /// <summary>Destroys one screen and removes it from the cache.</summary>
    public void DestoryUI(XUI ui)
    {
        m_recentScreens.Remove(ui);
        m_screens.Remove(ui.uiName);
        // Removes the screen from the lists of open screens. Screens that were hidden by going back are still in them.
        UntrackScreen(ui.Object);
        Log.Info("destroy unactive ui " + ui.uiName);
        Destroy(ui.Object);
    }

    private void DestroyScreens(Func<string, bool> mustDestroy)
    {
        foreach (var (name, screen) in m_screens.ToArray())
        {
            if (!mustDestroy(name))
                continue;
            m_screens.Remove(name);
            UntrackScreen(screen);
            m_openScreens.Remove(screen);
            if (s_currentUI == screen)
                s_currentUI = null;
            Destroy(screen);
        }
    }
}
