namespace Movra.Game;

/// <summary>Shows that the game waits for the server.</summary>
public class UINetworkLoading : XUI
{
    private const string Screen = "NetworkLoadingUI";

    public static void Show(string reason) => UIMgr.instance.ShowUI(Screen);

    public static void Hide(string reason) => UIMgr.instance.CloseUI(Screen);
}
