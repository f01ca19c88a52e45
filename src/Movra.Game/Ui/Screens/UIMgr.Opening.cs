namespace Movra.Game;

public partial class UIMgr
{
    private static readonly Vector3 s_smallFrame = new(0.2f, 0.2f, 1);

    private readonly Dictionary<string, SceneObject> m_uiMap = new(StringComparer.Ordinal);
    private string? m_hiddenFullScreenUI;

    public SceneObject? ShowUI(string name) => ShowUI(name, JsonTree.Empty);

    /// <summary>
    /// Opens a screen by name, or shows an open one again with the new arguments. Logs an error and returns null if
    /// there is no such screen.
    /// </summary>
    /// <param name="isRestore">Whether the player is coming back to the screen.</param>
    public SceneObject? ShowUI(string name, JsonTree? ps, bool isRestore = false)
    {
        var step = 0;
        try
        {
            FreeNotActivateUIResource();
            step = 100;
            var go = FindUI(name);
            if (go == null)
            {
                if (UIRegistry.FindScreen(name) is not { } template)
                    return null;
                go = template.Instantiate(desktopRoot);
                go.Name = name;
                m_uiMap[name] = go;
                isRestore = false;
            }
            if (go.GetComponent<XUI>() is not { } ui)
            {
                GlobalManager.LogError("ui have no xui component, uiname:" + name);
                return null;
            }
            AddUIRecentlyUse(ui);
            CheckAddCurShowUIList(go);
            HideConflicting(ui, ref step);
            // Hiding a notice may have ended the player's session, which destroys all screens.
            if (go.IsDying)
                return null;
            CheckOpenUI(go);
            SetUIVisible(go, true);
            step = 600;
            if (ui.isNeedGoBack)
                UIOpenRecordMgr.instance.AddUIRecord(go, ps);
            var e = (isRestore && ui.isSupportRestore ? "ui_restore." : "ui_show.") + name;
            step = ui.IsInitOver() ? 800 : 700;
            if (ui.IsInitOver())
                eventService.FireEvent(e, ps);
            else
                ui.SetStartCallback(() => eventService.FireEvent(e, ps));
            if (ui.startsAtOnce)
                ui.Start();
            return go;
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e, JsonTree.Create("ui", name, "ps", ps, "restore", isRestore, "step", step));
            return null;
        }
    }

    /// <summary>Opens a screen. The step routine ends once the screen has started.</summary>
    public IEnumerator ShowUIAsync(string name, JsonTree? ps, bool restore = false)
    {
        if (ShowUI(name, ps, restore) is not { } go)
            yield break;
        var ui = go.Need<XUI>();
        while (!go.IsDying && go.ActiveSelf && !ui.IsInitOver())
            yield return null;
    }

    /// <summary>
    /// Destroys a screen that failed to start. If it had replaced another full screen, shows that screen again.
    /// </summary>
    internal void DestroyFailed(XUI ui)
    {
        CloseUI(ui.uiName);
        DestoryUI(ui);
        if (ui.isFullScreenType && m_hiddenFullScreenUI is { } name
            && FindUI(name)?.GetComponent<XUI>() is { } hiddenScreen)
            ShowUI(name, hiddenScreen.viewData, isRestore: true);
    }

    /// <summary>Hides the screens that can't be open at the same time as the new one.</summary>
    /// <param name="step">The progress of the opening, for error reports.</param>
    private void HideConflicting(XUI ui, ref int step)
    {
        if (ui.isFullScreenType)
        {
            step = 200;
            m_hiddenFullScreenUI = GetCurrentFullScreenUI()?.uiName;
            s_currentFullScreenUI = ui.Object;
            HideOthers(ui, static (_, other) => other.uiType != XUI.UI_TYPE.LoadingUI);
            step = 300;
        }
        else if (ui.mutexGroup.Length > 0)
        {
            step = 400;
            HideOthers(ui, static (ui, other) => other.mutexGroup == ui.mutexGroup);
            step = 500;
        }
    }

    /// <summary>
    /// Hides the other screens for which <paramref name="mustHide"/> returns true. Loops over a copy, because hidden
    /// screens may open or close others.
    /// </summary>
    private void HideOthers(XUI ui, Func<XUI, XUI, bool> mustHide)
    {
        foreach (var go in m_uiMap.Values.ToArray())
        {
            if (go == ui.Object || go.IsDying || go.GetComponent<XUI>() is not { } other || !mustHide(ui, other))
                continue;
            CheckCloseUI(go);
            SetUIVisible(go, false);
        }
    }

    /// <summary>
    /// Shows or hides a screen with the screen's own animation. When a screen is hidden, its object stays active until
    /// the animation ends.
    /// </summary>
    private void SetUIVisible(SceneObject go, bool active)
    {
        if (!active)
            CheckRemoveCurShowUIList(go);
        if (!active && (!go.ActiveSelf || IsClosing(go)))
            return;
        var ui = go.GetComponent<XUI>();
        var frame = ui != null ? ui.topFrame : null;
        // A screen that hasn't started is hidden at once, because it would start during an animation.
        var isAnimated = ui != null && frame != null && (active || ui.IsInitOver());
        var mode = isAnimated ? ui!.animationMode : XUI.ANIMATION_MODE.NONE;
        if (go.GetComponent<Panel>() is { } panel)
            panel.IsInert = !active && mode != XUI.ANIMATION_MODE.NONE;
        if (active)
        {
            go.SetActive(true);
            AnimateOpening(go, frame, mode);
        }
        else if (mode == XUI.ANIMATION_MODE.ALPHA)
        {
            AlphaTween.Begin(go, 0.3f, 0.002f).AddFinished(() => go.SetActive(false));
        }
        else if (mode == XUI.ANIMATION_MODE.SCALE)
        {
            ScaleTween.Begin(frame!, 0.15f, s_smallFrame).AddFinished(() => go.SetActive(false));
        }
        else
        {
            go.SetActive(false);
        }
    }

    private static bool IsClosing(SceneObject go) => go.GetComponent<Panel>() is { IsInert: true };

    private static void AnimateOpening(SceneObject go, SceneObject? frame, XUI.ANIMATION_MODE mode)
    {
        if (mode == XUI.ANIMATION_MODE.ALPHA)
        {
            go.NeedInChildren<IHasAlpha>().Alpha = 0.5f;
            AlphaTween.Begin(go, 0.2f, 1);
        }
        else if (mode == XUI.ANIMATION_MODE.SCALE)
        {
            // Updates the layout at full size before the animation shrinks the frame, so that edges anchored to the
            // window are right.
            WidgetTree.UpdateLayout(go);
            frame!.SetScale(s_smallFrame);
            ScaleTween.Begin(frame!, 0.15f, Vector3.One);
        }
    }
}
