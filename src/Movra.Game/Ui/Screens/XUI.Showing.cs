namespace Movra.Game;

public abstract partial class XUI
{
    /// <summary>Called each time the screen is shown, even if it is already open.</summary>
    public virtual void OnShow(XEvent e)
    {
        // A screen that refreshes itself passes the empty event, so that it keeps its arguments.
        var hasArguments = !ReferenceEquals(e, XEvent.Empty);
        if (!UIMgr.IsMainScreenOrOverlay(uiName))
        {
            ArrowManager.RemoveArrow();
            FirePlayerEvent("ShowUI", "uiName", uiName);
        }
        if (hasArguments)
            viewData = e.ps;
        ApplyModal();
        if (m_autoBringFront)
            UIMgr.instance.BringFront(this);
        if (isFullScreenType && hasArguments && !e.ps.GetBool("no_show_sub_ui"))
            UIOpenRecordMgr.instance.ShowSubUI(Object);
        ShowGuideArrows(false);
    }

    /// <summary>
    /// Called instead of <see cref="OnShow"/> when the player comes back to a screen that can restore its state.
    /// </summary>
    public virtual void OnRestore(XEvent e) => OnShow(e);

    /// <summary>Called each time the screen is hidden, for any reason.</summary>
    public virtual void OnClose(XEvent e)
    {
        if (GlobalManager.isQuitting)
            return;
        if (m_autoBringFront)
            UIMgr.instance.BringBack(this);
        if (modal == MODAL_TYPE.MODAL_WITH_BLUR)
            GlobalManager.cameraController.StopBlur();
        ShowGuideArrows(true);
        FirePlayerEvent("CloseUI", "uiName", uiName);
    }

    protected sealed override void RunStart()
    {
        if (Object.IsBeingDestroyed)
            return;
        try
        {
            Listen("ui_show.", OnShow);
            Listen("ui_restore.", OnRestore);
            if (initDepth == 0)
                initDepth = depth;
            else
                UIMgr.SetDepth(Object, initDepth);
            FindWidget<Button>("Close").SetListener(CloseUI);
            FindWidget<Button>("BackToLastUI").SetListener(() => GlobalManager.instance.currentState?.ReturnToLastUI());
            if (topFrame != null && !m_clickThrough)
                topFrame.CheckAddComponent<TouchArea>().AutoSize = true;
            OnStart();
        }
        catch (Exception e)
        {
            // When the player signs out, screens that were about to start fail. This isn't an error.
            if (GlobalManager.main_actor is { IsBeingDestroyed: true })
                Log.Info($"{uiName} misses its player: {e.Message}");
            else
                GlobalManager.LogException(e);
            // Main screens stay even if their start failed, because there would be nothing left to tap.
            if (!UIMgr.IsMainScreenOrOverlay(uiName))
            {
                UIMgr.instance.DestroyFailedScreen(this);
                return;
            }
        }
        m_hasStarted = true;
        var callback = m_startCallback;
        m_startCallback = null;
        callback?.Invoke();
    }

    protected override void OnDisabled()
    {
        if (m_hasStarted)
            OnClose(XEvent.Empty);
        base.OnDisabled();
    }

    /// <summary>
    /// Adds a listener that ignores events once this screen is being destroyed. These may be meant for a new screen
    /// with the same name.
    /// </summary>
    private void Listen(string prefix, CsCallbackFunc handler) =>
        UIMgr.instance.eventService.SetEventListener(prefix + uiName, this, e =>
        {
            if (!Object.IsBeingDestroyed)
                handler(e);
        });

    /// <summary>
    /// Hides the main screen's arrows, which point at what the player could do next, or shows them again. Does nothing
    /// if this screen has no "Close" button.
    /// </summary>
    private void ShowGuideArrows(bool shown)
    {
        if (FindWidget<Button>("Close") == null)
            return;
        if (!shown)
            FirePlayerEvent("Show_Main_Queue_Item_Arrow", "isShow", false);
        FirePlayerEvent("Show_MainUI_Task_Arrow", "isShow", shown);
        FirePlayerEvent("Show_Level_Arrow", "isShow", shown);
    }

    private static void FirePlayerEvent(string name, string key, object value)
    {
        if (GlobalManager.main_actor is { IsDestroyed: false } actor && actor.FindEventController() is { } events)
            events.FireEvent(name, JsonTree.Create(key, value));
    }
}
