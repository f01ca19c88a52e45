namespace Movra.Game;

/// <summary>Shows nothing: opened and closed at once, it hides all other screens.</summary>
public sealed class UIEmpty : XUI
{
    private const string Screen = "EmptyUI";

    public UIEmpty() => uiType = UI_TYPE.FULL_SCREEN;

    public static void Show() => UIMgr.instance.ShowUI(Screen);

    /// <summary>What was hidden is left for good, and no longer belongs to a screen that is shown again.</summary>
    public static void Close()
    {
        UIMgr.instance.CloseUI(Screen);
        UIOpenRecordMgr.instance.ClearUIRecord();
    }
}
