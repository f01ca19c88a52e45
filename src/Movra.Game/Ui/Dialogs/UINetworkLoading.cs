namespace Movra.Game;

/// <summary>Shows that the game is waiting for the server, and blocks all input meanwhile.</summary>
public class UINetworkLoading : XUI
{
    private const string Screen = "NetworkLoadingUI";

    public UINetworkLoading()
    {
        modal = MODAL_TYPE.MODAL;
        // Screens of this type stay visible when a full screen opens. If this screen were hidden during a request, the
        // input would be unlocked.
        uiType = UI_TYPE.LoadingUI;
        startsAtOnce = true;
        NetIndicator = this;
    }

    public static UINetworkLoading? NetIndicator { get; private set; }

    /// <param name="reason">Has no effect.</param>
    public static void Show(string reason)
    {
        if (UIMgr.instance.IsUIActive(Screen))
            return;
        UIMgr.instance.DisableInput();
        UIMgr.instance.ShowUI(Screen);
    }

    /// <param name="reason">Has no effect.</param>
    public static void Hide(string reason)
    {
        UIMgr.instance.EnableInput();
        UIMgr.instance.CloseUI(Screen);
    }

    public static bool IsVisible() => NetIndicator != null && NetIndicator.IsRunning;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        foreach (var tween in Object.GetComponentsInChildren<TweenComponent>())
            tween.Restart();
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        // Keeps the input blocked if a new indicator has already opened, which can happen after all screens were reset.
        if (!GlobalManager.isQuitting && !UIMgr.instance.IsUIActive(Screen))
            UIMgr.instance.EnableInput();
    }
}
