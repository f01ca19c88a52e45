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

    /// <summary>Dims the main screen and moves the camera to a building whose screen is about to open.</summary>
    /// <param name="cb">Opens the screen. Its argument is an empty tree.</param>
    public static void GetBuildingShots(string build_idu, UIEventCallback cb, Vector2 offset)
    {
        if (UIMain.inWorld || UIMain.inLevel)
            return;
        SetMainAlpha(0.1f);
        ZhuChengCityController.MoveToBuildIdu(build_idu, null);
        cb(new JsonTree());
    }

    /// <summary>Makes the main screen invisible while a building is looked at.</summary>
    public static void HideMainUI() => SetMainAlpha(0);

    /// <summary>
    /// The screen of a building has closed: the player sees it again, unless he is being led elsewhere.
    /// </summary>
    public static void OnNeedScreenUIClose(string build_idu)
    {
        SetMainAlpha(1);
        if (UIMain.inCity && GlobalManager.cameraController?.cityCamera is { isMoving: false })
            ZhuChengCityController.MoveToBuildIdu(build_idu, null);
    }

    private static void SetMainAlpha(float alpha)
    {
        if (UIMgr.instance.FindUI(MainScreen)?.GetComponentInChildren<Panel>() is { } panel)
            panel.Alpha = alpha;
    }
}
