namespace Movra.Game;

/// <summary>Moves the city's camera and dims or hides the main screen while the screen of a building is open.</summary>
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
    /// Dims the main screen, moves the camera to a building and calls <paramref name="cb"/>. Does nothing on the world
    /// map or in a level.
    /// </summary>
    /// <param name="cb">Opens the building's screen. Receives an empty tree.</param>
    /// <param name="offset">Has no effect.</param>
    public static void GetBuildingShots(string slotId, UIEventCallback cb, Vector2 offset)
    {
        if (UIMain.inWorld || UIMain.inLevel)
            return;
        SetMainAlpha(0.1f);
        ZhuChengCityController.MoveToBuildIdu(slotId, null);
        cb(new JsonTree());
    }

    /// <summary>Hides the main screen while the player looks at a building.</summary>
    public static void HideMainUI() => SetMainAlpha(0);

    /// <summary>
    /// Called when a building's screen has closed. Shows the main screen again and moves the view to the building,
    /// unless the camera is already moving.
    /// </summary>
    public static void OnNeedScreenUIClose(string slotId)
    {
        SetMainAlpha(1);
        if (UIMain.inCity && GlobalManager.cameraController?.cityCamera is { isMoving: false })
            ZhuChengCityController.MoveToBuildIdu(slotId, null);
    }

    private static void SetMainAlpha(float alpha)
    {
        if (UIMgr.instance.FindUI(MainScreen)?.GetComponentInChildren<Panel>() is { } panel)
            panel.Alpha = alpha;
    }
}
