namespace Movra.Game;

public partial class UIMgr
{
    /// <summary>The window's size in units; at least the design size.</summary>
    public static Vector2 desktopFullSize => DesktopPanel.ViewSize;

    private static Panel DesktopPanel => desktopRoot.GetComponent<Panel>()!;

    /// <summary>Tells the screens that are open that the window has another size.</summary>
    public void ScreenSizeChanged()
    {
        foreach (var go in m_uiMap.Values.ToArray())
            if (go is { IsDying: false, ActiveSelf: true } && go.GetComponent<XUI>() is { } ui && ui.IsInitOver())
                ui.ScreenSizeChanged();
    }
}
