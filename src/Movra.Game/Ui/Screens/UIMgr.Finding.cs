namespace Movra.Game;

public partial class UIMgr
{
    private static SceneObject? s_currentUI;
    private static SceneObject? s_currentFullScreenUI;

    /// <summary>The open screens except overlays, in the order in which they were opened.</summary>
    private readonly List<SceneObject> m_curShowUIList = [];

    /// <summary>Returns a screen that has been opened before, even if it is hidden now; otherwise null.</summary>
    public SceneObject? FindUI(string name) => m_uiMap.TryGetValue(name, out var go) && !go.IsDying ? go : null;

    /// <summary>Returns a screen if it is shown; otherwise null.</summary>
    public SceneObject? GetUI(string name) => FindUI(name) is { ActiveSelf: true } go ? go : null;

    public bool IsUIActive(string name) => GetUI(name) is not null;

    /// <summary>Whether a screen is shown and has drawn its first frame.</summary>
    public bool IsUIStarted(SceneObject? go) =>
        go != null && go.ActiveSelf && go.GetComponent<XUI>() is { isStarted: true };

    /// <summary>Returns the current screen: the one opened last, not counting overlays.</summary>
    public XUI? GetCurrentUI() => GetShownScreen(s_currentUI);

    public XUI? GetCurrentFullScreenUI() => GetShownScreen(s_currentFullScreenUI);

    /// <summary>Handles the back key.</summary>
    public void OnEscape()
    {
        // Ignores the key during a guide, and while clouds hide the screen that would be closed.
        if (TaskController.isGuiding || UICloudLoading.IsHiding)
            return;
        if (PointerEvents.Current.Focused is { } field)
        {
            PointerEvents.Current.Focused = null;
            // If the player has typed something, the key only ends the input. Closing the screen would lose the text.
            if (field.GetComponent<TextInput>() is { IsEdited: true })
                return;
        }
        if ((FindScreenToClose() ?? GetCurrentFullScreenUI()) is { } ui)
            ui.OnEscape();
        else
            GlobalManager.instance.StartRoutine(UserPlatformMgr.instance.StartExitGame());
        // If no other screen is open in the city, shows the city's own screens, which a full screen had hidden.
        if (FindScreenToClose() is null && !UICloudLoading.IsChanging
            && GlobalManager.instance.currentState is CtoCityState { isStartOK: true })
            UIMain.ReturnToCity();
    }

    /// <summary>
    /// Calls a <see cref="CallableAttribute">callable</see> method of a screen by name. Does nothing if the screen is
    /// hidden or hasn't started.
    /// </summary>
    public void OnEvent(string uiname, string eventName, object? userdata = null)
    {
        if (FindUI(uiname) is { ActiveInHierarchy: true } go && go.GetComponent<XUI>() is { } ui && ui.IsInitOver())
            go.SendMessage(eventName, userdata);
    }

    /// <summary>
    /// Returns the screen that the back key closes: the last opened popup that blocks the screens behind it (type TOP)
    /// or, if there is none, the screen opened last.
    /// </summary>
    private XUI? FindScreenToClose()
    {
        XUI? last = null;
        for (var i = m_curShowUIList.Count - 1; i >= 0; i--)
        {
            if (GetShownScreen(m_curShowUIList[i]) is not { isNotice: false } ui)
                continue;
            if (ui is { uiType: XUI.UI_TYPE.TOP, m_clickThrough: false })
                return ui;
            last ??= ui;
        }
        return last;
    }

    private static XUI? GetShownScreen(SceneObject? go) =>
        go != null && go.ActiveInHierarchy ? go.GetComponentInChildren<XUI>() : null;

    private void CheckAddCurShowUIList(SceneObject go)
    {
        if (IsOverlay(go.Name))
            return;
        s_currentUI = go;
        m_curShowUIList.Remove(go);
        m_curShowUIList.Add(go);
    }

    private void CheckRemoveCurShowUIList(SceneObject go)
    {
        m_curShowUIList.Remove(go);
        if (s_currentUI == go)
            s_currentUI = GetLastCurShowUI();
    }

    private SceneObject? GetLastCurShowUI()
    {
        while (m_curShowUIList.Count > 0)
        {
            if (m_curShowUIList[^1] is { IsDying: false, ActiveSelf: true } last)
                return last;
            m_curShowUIList.RemoveAt(m_curShowUIList.Count - 1);
        }
        return null;
    }
}
