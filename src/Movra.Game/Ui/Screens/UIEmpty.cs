namespace Movra.Game;

/// <summary>An empty full screen. Opening it hides all other screens, which stay hidden after it has closed.</summary>
public sealed class UIEmpty : XUI
{
    private const string Screen = "EmptyUI";

    public UIEmpty() => uiType = UI_TYPE.FULL_SCREEN;

    public static void Show() => UIMgr.instance.ShowUI(Screen);

    /// <summary>
    /// Closes the empty screen and clears the history, so that going back doesn't show the hidden screens again.
    /// </summary>
    public static void Close()
    {
        UIMgr.instance.CloseUI(Screen);
        UIOpenRecordMgr.instance.ClearUIRecord();
    }
}
