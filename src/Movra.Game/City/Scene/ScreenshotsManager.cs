namespace Movra.Game;

/// <summary>Frames the city view around the screen of a building.</summary>
public class ScreenshotsManager : XSmartBehaviour
{
    public static readonly Vector2 WALL_OFFSET = new(0, 110);
    public static readonly Vector2 CASELT_OFFSET = new(0, 60);
    public static readonly Vector2 WATCH_TOWER_OFFSET = new(0, 150);
    public static readonly Vector2 B32_OFFSET = new(0, 60);
    public static readonly Vector2 B16_OFFSET = new(0, 55);
    public static readonly Vector2 B18_OFFSET = new(0, 35);
    public static readonly Vector2 B27_OFFSET = new(0, 35);

    private const string MainScreen = "UIMainUI";

    /// <summary>
    /// Brings a building to where its screen leaves room for it, and then calls back with its picture in "tex", if there is one.
    /// </summary>
    public static void GetBuildingShots(string build_idu, UIEventCallback cb, Vector2 offset)
    {
        if (UIMain.inWorld || UIMain.inLevel)
            return;
        // The player can break the move off; then no screen opens whose closing would bring the main screen back.
        ZhuChengCityController.MoveToBuildIdu(build_idu, () =>
        {
            HideMainUI();
            cb(new JsonTree());
        }, true);
    }

    /// <summary>Makes the main screen invisible while a building is looked at.</summary>
    public static void HideMainUI() => SetMainAlpha(0);

    /// <summary>The screen of a building has closed.</summary>
    public static void OnNeedScreenUIClose(string build_idu) => SetMainAlpha(1);

    private static void SetMainAlpha(float alpha)
    {
        if (UIMgr.instance.FindUI(MainScreen)?.GetComponentInChildren<Panel>() is { } panel)
            panel.Alpha = alpha;
    }
}
