namespace Movra.Game;

/// <summary>Shows that the game waits for the server, and keeps the player from touching anything meanwhile.</summary>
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
        // After a reset of all screens a new indicator may hold the lock already.
        if (!GlobalManager.isQuitting && !UIMgr.instance.IsUIActive(Screen))
            UIMgr.instance.EnableInput();
    }
}
