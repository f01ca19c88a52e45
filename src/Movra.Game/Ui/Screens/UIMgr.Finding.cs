namespace Movra.Game;

public partial class UIMgr
{
    private static SceneObject? s_currentUI;
    private static SceneObject? s_currentFullScreenUI;

    /// <summary>The screens that may be the current one, the last opened at the end.</summary>
    private readonly List<SceneObject> m_curShowUIList = [];

    /// <summary>A screen that has been opened before, whether it is shown or not.</summary>
    public SceneObject? FindUI(string name) => m_uiMap.TryGetValue(name, out var go) && !go.IsDying ? go : null;

    /// <summary>A screen that is shown.</summary>
    public SceneObject? GetUI(string name) => FindUI(name) is { ActiveSelf: true } go ? go : null;

    public bool IsUIActive(string name) => GetUI(name) is not null;

    /// <summary>Whether a screen is shown and has drawn its first frame.</summary>
    public bool IsUIStarted(SceneObject? go) =>
        go != null && go.ActiveSelf && go.GetComponent<XUI>() is { isStarted: true };

    /// <summary>The screen that the player deals with: the last opened, but for overlays.</summary>
    public XUI? GetCurrentUI() => ShownScreen(s_currentUI);

    public XUI? GetCurrentFullScreenUI() => ShownScreen(s_currentFullScreenUI);

    /// <summary>What the back key does.</summary>
    public void OnEscape()
    {
        // The place that the key would leave may be going already, and nobody sees yet what it would close in the next
        // one.
        if (TaskController.isGuiding || UICloudLoading.IsHiding)
            return;
        if (PointerEvents.Current.Focused is { } field)
        {
            PointerEvents.Current.Focused = null;
            // What has been typed isn't lost by one key.
            if (field.GetComponent<TextInput>() is { IsEdited: true })
                return;
        }
        if ((FrontUI() ?? GetCurrentFullScreenUI()) is { } ui)
            ui.OnEscape();
        else
            GlobalManager.instance.StartRoutine(UserPlatformMgr.instance.StartExitGame());
        // A full screen has hidden the city's.
        if (FrontUI() is null && !UICloudLoading.IsChanging
            && GlobalManager.instance.currentState is CtoCityState { isStartOK: true })
            UIMain.ReturnToCity();
    }

    /// <summary>
    /// Calls a <see cref="CallableAttribute">callable</see> method of a screen by name. One that is hidden or hasn't
    /// started hears nothing.
    /// </summary>
    public void OnEvent(string uiname, string eventName, object? userdata = null)
    {
        if (FindUI(uiname) is { ActiveInHierarchy: true } go && go.GetComponent<XUI>() is { } ui && ui.IsInitOver())
            go.SendMessage(eventName, userdata);
    }

    /// <summary>The last opened, unless a popup lies over all windows.</summary>
    private XUI? FrontUI()
    {
        XUI? last = null;
        for (var i = m_curShowUIList.Count - 1; i >= 0; i--)
        {
            if (ShownScreen(m_curShowUIList[i]) is not { isNotice: false } ui)
                continue;
            if (ui is { uiType: XUI.UI_TYPE.TOP, m_clickThrough: false })
                return ui;
            last ??= ui;
        }
        return last;
    }

    private static XUI? ShownScreen(SceneObject? go) =>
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
