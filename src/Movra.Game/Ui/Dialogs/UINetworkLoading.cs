namespace Movra.Game;

/// <summary>Shows that the game is waiting for the server, and blocks all input meanwhile.</summary>
public class UINetworkLoading : XUI
{
    private const string Screen = "NetworkLoadingUI";

    public UINetworkLoading()
    {
        modal = MODAL_TYPE.MODAL;
        // A full screen that opens while a request runs must not hide this one and unlock the input.
        uiType = UI_TYPE.LoadingUI;
        startsAtOnce = true;
        NetIndicator = this;
    }

    public static UINetworkLoading? NetIndicator { get; private set; }

    public static void Show(string reason)
    {
        if (UIMgr.instance.IsUIActive(Screen))
            return;
        UIMgr.instance.DisableInput();
        UIMgr.instance.ShowUI(Screen);
    }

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
        // After all screens were reset, a new indicator may already be open. The input then stays blocked.
        if (!GlobalManager.isQuitting && !UIMgr.instance.IsUIActive(Screen))
            UIMgr.instance.EnableInput();
    }
}
