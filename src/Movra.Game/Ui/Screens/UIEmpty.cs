namespace Movra.Game;

/// <summary>An empty full screen. Opening and closing it hides all other screens.</summary>
public sealed class UIEmpty : XUI
{
    private const string Screen = "EmptyUI";

    public UIEmpty() => uiType = UI_TYPE.FULL_SCREEN;

    public static void Show() => UIMgr.instance.ShowUI(Screen);

    /// <summary>
    /// Closes the empty screen and clears the history, so that none of the hidden screens is shown again by going back.
    /// </summary>
    public static void Close()
    {
        UIMgr.instance.CloseUI(Screen);
        UIOpenRecordMgr.instance.ClearUIRecord();
    }
}
