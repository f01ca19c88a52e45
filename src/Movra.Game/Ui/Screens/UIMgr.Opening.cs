namespace Movra.Game;

public partial class UIMgr
{
    private static readonly Vector3 s_smallScale = new(0.2f, 0.2f, 1);

    private readonly Dictionary<string, SceneObject> m_screens = new(StringComparer.Ordinal);
    private string? m_hiddenFullScreenUI;

    public SceneObject? ShowUI(string name) => ShowUI(name, JsonTree.Empty);

    /// <summary>
    /// Opens a screen by name, or shows an open one again with the new arguments. Logs an error and returns null if
    /// there is no such screen.
    /// </summary>
    /// <param name="isRestore">Whether the player is going back to the screen, which may then restore its
    /// state.</param>
    public SceneObject? ShowUI(string name, JsonTree? parameters, bool isRestore = false)
    {
        var progress = 0;
        try
        {
            DestroyExcessScreens();
            progress = 100;
            var screen = FindUI(name);
            if (screen == null)
            {
                if (UIRegistry.FindScreen(name) is not { } template)
                    return null;
                screen = template.Instantiate(desktopRoot);
                screen.Name = name;
                m_screens[name] = screen;
                isRestore = false;
            }
            if (screen.GetComponent<XUI>() is not { } ui)
            {
                GlobalManager.LogError("ui have no xui component, uiname:" + name);
                return null;
            }
            MarkAsMostRecent(ui);
            AddOpenScreen(screen);
            HideConflicting(ui, ref progress);
            // Hiding a notice may have ended the player's session, which destroys all screens.
            if (screen.IsBeingDestroyed)
                return null;
            TrackOpenScreen(screen);
            SetUIVisible(screen, true);
            progress = 600;
            if (ui.isNeedGoBack)
                UIOpenRecordMgr.instance.AddUIRecord(screen, parameters);
            var eventName = (isRestore && ui.isSupportRestore ? "ui_restore." : "ui_show.") + name;
            progress = ui.IsInitOver() ? 800 : 700;
            if (ui.IsInitOver())
                eventService.FireEvent(eventName, parameters);
            else
                ui.SetStartCallback(() => eventService.FireEvent(eventName, parameters));
            if (ui.startsAtOnce)
                ui.Start();
            return screen;
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e,
                JsonTree.Create("ui", name, "ps", parameters, "restore", isRestore, "step", progress));
            return null;
        }
    }

    /// <summary>Opens a screen. The coroutine ends once the screen has started.</summary>
    public IEnumerator ShowUIAsync(string name, JsonTree? parameters, bool restore = false)
    {
        if (ShowUI(name, parameters, restore) is not { } screen)
            yield break;
        var ui = screen.Need<XUI>();
        while (!screen.IsBeingDestroyed && screen.ActiveSelf && !ui.IsInitOver())
            yield return null;
    }

    /// <summary>
    /// Destroys a screen that failed to start. If it had replaced another full screen, shows that screen again.
    /// </summary>
    internal void DestroyFailedScreen(XUI ui)
    {
        CloseUI(ui.uiName);
        DestoryUI(ui);
        if (ui.isFullScreenType && m_hiddenFullScreenUI is { } name
            && FindUI(name)?.GetComponent<XUI>() is { } hiddenScreen)
            ShowUI(name, hiddenScreen.viewData, isRestore: true);
    }

    /// <summary>Hides the screens that can't be open at the same time as the new one.</summary>
    /// <param name="progress">The progress of the opening, for error reports.</param>
    private void HideConflicting(XUI ui, ref int progress)
    {
        if (ui.isFullScreenType)
        {
            progress = 200;
            m_hiddenFullScreenUI = GetCurrentFullScreenUI()?.uiName;
            s_currentFullScreenUI = ui.Object;
            HideOthers(ui, static (_, other) => other.uiType != XUI.UI_TYPE.LoadingUI);
            progress = 300;
        }
        else if (ui.mutexGroup.Length > 0)
        {
            progress = 400;
            HideOthers(ui, static (ui, other) => other.mutexGroup == ui.mutexGroup);
            progress = 500;
        }
    }

    /// <summary>
    /// Hides the other screens for which <paramref name="mustHide"/> returns true. Loops over a copy, because hidden
    /// screens may open or close others.
    /// </summary>
    private void HideOthers(XUI ui, Func<XUI, XUI, bool> mustHide)
    {
        foreach (var screen in m_screens.Values.ToArray())
        {
            if (screen == ui.Object || screen.IsBeingDestroyed || screen.GetComponent<XUI>() is not { } other
                || !mustHide(ui, other))
                continue;
            UntrackScreen(screen);
            SetUIVisible(screen, false);
        }
    }

    /// <summary>
    /// Shows or hides a screen with the screen's own animation. When a screen is hidden, its object stays active until
    /// the animation ends.
    /// </summary>
    private void SetUIVisible(SceneObject screen, bool isVisible)
    {
        if (!isVisible)
            RemoveOpenScreen(screen);
        if (!isVisible && (!screen.ActiveSelf || IsClosing(screen)))
            return;
        var ui = screen.GetComponent<XUI>();
        var frame = ui != null ? ui.topFrame : null;
        // Hides a screen at once if it hasn't started, because it would start during the animation.
        var isAnimated = ui != null && frame != null && (isVisible || ui.IsInitOver());
        var mode = isAnimated ? ui!.animationMode : XUI.ANIMATION_MODE.NONE;
        if (screen.GetComponent<Panel>() is { } panel)
            panel.IsInert = !isVisible && mode != XUI.ANIMATION_MODE.NONE;
        if (isVisible)
        {
            screen.SetActive(true);
            AnimateOpening(screen, frame, mode);
        }
        else if (mode == XUI.ANIMATION_MODE.ALPHA)
        {
            AlphaTween.Begin(screen, 0.3f, 0.002f).AddFinishedCallback(() => screen.SetActive(false));
        }
        else if (mode == XUI.ANIMATION_MODE.SCALE)
        {
            ScaleTween.Begin(frame!, 0.15f, s_smallScale).AddFinishedCallback(() => screen.SetActive(false));
        }
        else
        {
            screen.SetActive(false);
        }
    }

    private static bool IsClosing(SceneObject screen) => screen.GetComponent<Panel>() is { IsInert: true };

    private static void AnimateOpening(SceneObject screen, SceneObject? frame, XUI.ANIMATION_MODE mode)
    {
        if (mode == XUI.ANIMATION_MODE.ALPHA)
        {
            screen.NeedInChildren<IHasAlpha>().Alpha = 0.5f;
            AlphaTween.Begin(screen, 0.2f, 1);
        }
        else if (mode == XUI.ANIMATION_MODE.SCALE)
        {
            // Updates the layout at full size before the animation shrinks the frame. Otherwise edges anchored to the
            // window would be wrong.
            WidgetTree.UpdateLayout(screen);
            frame!.SetScale(s_smallScale);
            ScaleTween.Begin(frame!, 0.15f, Vector3.One);
        }
    }
}
