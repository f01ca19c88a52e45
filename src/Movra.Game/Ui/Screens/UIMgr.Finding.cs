namespace Movra.Game;

public partial class UIMgr
{
    private static SceneObject? s_currentUI;
    private static SceneObject? s_currentFullScreenUI;

    /// <summary>The open screens except overlays, in the order in which they were opened.</summary>
    private readonly List<SceneObject> m_openScreens = [];

    /// <summary>Returns a screen that has been opened before, even if it is hidden now; otherwise null.</summary>
    public SceneObject? FindUI(string name) =>
        m_screens.TryGetValue(name, out var screen) && !screen.IsBeingDestroyed ? screen : null;

    /// <summary>Returns a screen if it is shown; otherwise null.</summary>
    public SceneObject? GetUI(string name) => FindUI(name) is { ActiveSelf: true } screen ? screen : null;

    public bool IsUIActive(string name) => GetUI(name) is not null;

    /// <summary>Whether a screen is shown and has drawn its first frame.</summary>
    public bool IsUIStarted(SceneObject? screen) =>
        screen != null && screen.ActiveSelf && screen.GetComponent<XUI>() is { isStarted: true };

    /// <summary>Returns the current screen: the one opened last, not counting overlays.</summary>
    public XUI? GetCurrentUI() => GetShownScreen(s_currentUI);

    public XUI? GetCurrentFullScreenUI() => GetShownScreen(s_currentFullScreenUI);

    /// <summary>Handles the back key.</summary>
    public void OnEscape()
    {
        // Ignores the key during a guide, and while clouds hide the screen that would be closed.
        if (TaskController.isGuiding || UICloudLoading.IsCoveringScreen)
            return;
        if (PointerEvents.Current.Focused is { } focusedObject)
        {
            PointerEvents.Current.Focused = null;
            // If the player has typed something, the key only ends the input. Closing the screen would lose the text.
            if (focusedObject.GetComponent<TextInput>() is { IsEdited: true })
                return;
        }
        if ((FindScreenToClose() ?? GetCurrentFullScreenUI()) is { } ui)
            ui.OnEscape();
        else
            GlobalManager.instance.StartRoutine(UserPlatformMgr.instance.StartExitGame());
        // If no other screen is open in the city, shows the city's own screens, which a full screen had hidden.
        if (FindScreenToClose() is null && !UICloudLoading.IsClosingOrClosed
            && GlobalManager.instance.currentState is CtoCityState { isStartOK: true })
            UIMain.ReturnToCity();
    }

    /// <summary>
    /// Calls a <see cref="CallableAttribute">callable</see> method of a screen by name. Does nothing if the screen is
    /// hidden or hasn't started.
    /// </summary>
    public void OnEvent(string uiname, string eventName, object? userdata = null)
    {
        if (FindUI(uiname) is { ActiveInHierarchy: true } screen && screen.GetComponent<XUI>() is { } ui
            && ui.IsInitOver())
            screen.SendMessage(eventName, userdata);
    }

    /// <summary>
    /// Returns the screen that the back key closes: the last opened screen of type TOP that blocks clicks or, if there
    /// is none, the last opened screen. Notices are left out.
    /// </summary>
    private XUI? FindScreenToClose()
    {
        XUI? lastOpened = null;
        for (var i = m_openScreens.Count - 1; i >= 0; i--)
        {
            if (GetShownScreen(m_openScreens[i]) is not { isNotice: false } ui)
                continue;
            if (ui is { uiType: XUI.UI_TYPE.TOP, m_clickThrough: false })
                return ui;
            lastOpened ??= ui;
        }
        return lastOpened;
    }

    private static XUI? GetShownScreen(SceneObject? screen) =>
        screen != null && screen.ActiveInHierarchy ? screen.GetComponentInChildren<XUI>() : null;

    private void AddOpenScreen(SceneObject screen)
    {
        if (IsOverlay(screen.Name))
            return;
        s_currentUI = screen;
        m_openScreens.Remove(screen);
        m_openScreens.Add(screen);
    }

    private void RemoveOpenScreen(SceneObject screen)
    {
        m_openScreens.Remove(screen);
        if (s_currentUI == screen)
            s_currentUI = FindLastOpenScreen();
    }

    private SceneObject? FindLastOpenScreen()
    {
        while (m_openScreens.Count > 0)
        {
            if (m_openScreens[^1] is { IsBeingDestroyed: false, ActiveSelf: true } lastOpened)
                return lastOpened;
            m_openScreens.RemoveAt(m_openScreens.Count - 1);
        }
        return null;
    }
}
