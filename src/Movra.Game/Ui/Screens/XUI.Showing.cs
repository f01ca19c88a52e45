namespace Movra.Game;

public abstract partial class XUI
{
    /// <summary>Each time the screen is shown, also when it is open already.</summary>
    public virtual void OnShow(XEvent e)
    {
        // A screen that fills itself anew passes the empty event and keeps its arguments.
        var hasArguments = !ReferenceEquals(e, XEvent.Empty);
        if (!UIMgr.IsBackground(uiName))
        {
            ArrowManager.RemoveArrow();
            Tell("ShowUI", "uiName", uiName);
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
    /// As <see cref="OnShow"/>, when the player comes back to a screen that can take up where it was left.
    /// </summary>
    public virtual void OnRestore(XEvent e) => OnShow(e);

    /// <summary>Each time the screen is hidden, whoever does so.</summary>
    public virtual void OnClose(XEvent e)
    {
        if (GlobalManager.isQuitting)
            return;
        if (m_autoBringFront)
            UIMgr.instance.BringBack(this);
        if (modal == MODAL_TYPE.MODAL_WITH_BLUR)
            GlobalManager.cameraController.StopBlur();
        ShowGuideArrows(true);
        Tell("CloseUI", "uiName", uiName);
    }

    protected sealed override void RunStart()
    {
        if (Object.IsDying)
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
            // A player who signs out leaves screens behind that were about to start.
            if (GlobalManager.main_actor is { IsDying: true })
                Log.Info($"{uiName} misses its player: {e.Message}");
            else
                GlobalManager.LogException(e);
            // Without the main screen there would be nothing left to tap.
            if (!UIMgr.IsBackground(uiName))
            {
                UIMgr.instance.DropBroken(this);
                return;
            }
        }
        m_initOver = true;
        var callback = m_startCallback;
        m_startCallback = null;
        callback?.Invoke();
    }

    protected override void OnDisabled()
    {
        if (m_initOver)
            OnClose(XEvent.Empty);
        base.OnDisabled();
    }

    /// <summary>
    /// A destroyed screen lasts until the end of the frame, when the events of its name may be its successor's.
    /// </summary>
    private void Listen(string prefix, CsCallbackFunc hook) =>
        UIMgr.instance.eventService.SetEventListener(prefix + uiName, this, e =>
        {
            if (!Object.IsDying)
                hook(e);
        });

    /// <summary>
    /// The main screen's arrows point at what the player could do next; they rest while a window is open.
    /// </summary>
    private void ShowGuideArrows(bool shown)
    {
        if (FindWidget<Button>("Close") == null)
            return;
        if (!shown)
            Tell("Show_Main_Queue_Item_Arrow", "isShow", false);
        Tell("Show_MainUI_Task_Arrow", "isShow", shown);
        Tell("Show_Level_Arrow", "isShow", shown);
    }

    private static void Tell(string name, string key, object value)
    {
        if (GlobalManager.main_actor is { IsDestroyed: false } actor && actor.FindEventController() is { } events)
            events.FireEvent(name, JsonTree.Create(key, value));
    }
}
