namespace Movra.Game;

// Size and orientation of the desktop, and conversion of positions.
public partial class UIMgr
{
    private bool m_isUpright = true;

    /// <summary>The window's size in units; at least the design size.</summary>
    public static Vector2 desktopFullSize => CalcRealScreenSize();

    /// <summary>The visible part of the UI world: left, bottom, right and top.</summary>
    public static Vector4 screenRect
    {
        get
        {
            var view = VisibleRect;
            return new Vector4(view.X, view.Y, view.Right, view.Top);
        }
    }

    /// <summary>Whether the layout is upright (portrait), despite the member's name. This is the default.</summary>
    public bool IsLandscape => m_isUpright;

    internal static Rect VisibleRect
    {
        get
        {
            var lowerLeft = GlobalManager.uiCamera.ViewportToWorld(Vector3.Zero);
            var upperRight = GlobalManager.uiCamera.ViewportToWorld(Vector3.One);
            return Rect.FromEdges(lowerLeft.X, lowerLeft.Y, upperRight.X, upperRight.Y);
        }
    }

    public static Vector2 CalcRealScreenSize() => desktopRoot.Need<Panel>().ViewSize;

    /// <summary>Switches the layout and the window to upright (<c>true</c>) or wide (<c>false</c>).</summary>
    public void SetScreenOrientation(bool isUpright)
    {
        m_isUpright = isUpright;
        var root = desktopRoot.NeedInChildren<UIRoot>();
        var (width, height) = ((int)desktopSize.X, (int)desktopSize.Y);
        (root.DesignWidth, root.DesignHeight) = isUpright ? (width, height) : (height, width);
        GameHost.Current.Application.RequestOrientation(upright: isUpright);
    }

    /// <summary>Notifies all open screens that the window's size has changed.</summary>
    public void ScreenSizeChanged()
    {
        foreach (var screen in m_screens.Values.ToArray())
            if (screen is { IsBeingDestroyed: false, ActiveSelf: true } && screen.GetComponent<XUI>() is { } ui
                && ui.IsInitOver())
                ui.ScreenSizeChanged();
    }

    /// <summary>
    /// Converts a position in the scene to the position in the UI world that appears at the same point of the screen.
    /// </summary>
    public static Vector3 WorldPosToUIWorldPos(Vector3 worldPos) =>
        GlobalManager.uiCamera.ViewportToWorld(GlobalManager.mainCamera!.WorldToViewport(worldPos)) with { Z = 0 };

    public static Vector3 WorldPosToDesktopPos(Vector3 worldPos) =>
        UIWorldPosToDesktopPos(WorldPosToUIWorldPos(worldPos));

    public static Vector3 UIWorldPosToWorldPos(Vector3 uiWorldPos) =>
        GlobalManager.mainCamera!.ViewportToWorld(GlobalManager.uiCamera.WorldToViewport(uiWorldPos));

    public static Vector3 UIWorldPosToDesktopPos(Vector3 uiWorldPos) =>
        desktopRoot.Transform.InverseTransformPoint(uiWorldPos);

    public static Vector3 ViewportToDesktopPos(Vector3 viewPoint) =>
        UIWorldPosToDesktopPos(GlobalManager.uiCamera.ViewportToWorld(viewPoint) with { Z = 0 });

    /// <param name="pos">The position in pixels, measured from the window's lower left corner.</param>
    public static Vector3 ScreenPosToDesktopPos(Vector2 pos)
    {
        var application = GameHost.Current.Application;
        return ViewportToDesktopPos(new Vector3(pos.X / application.ScreenWidth, pos.Y / application.ScreenHeight, 0));
    }
}
