namespace Movra.Game;

/// <summary>Helpers for the screens that belong to a single building.</summary>
internal static class BuildingScreens
{
    /// <summary>The highest level without stars. Every ten levels above it make a star.</summary>
    public const int LastPlainLevel = BuildingRule.MaxLevelWithoutStars;

    public const int LevelsPerStar = BuildingRule.LevelsPerStar;

    /// <summary>Returns the number of stars that a building has at a level.</summary>
    public static int StarsAt(int level) => (level - LastPlainLevel) / LevelsPerStar;

    public static string Title(string build_id) => Localization.Get("build_name_" + build_id);

    /// <summary>Returns the name of a building in the city, followed by its level unless it has stars.</summary>
    public static string Title(JsonTree building) =>
        Title(building.GetString("build_id"))
            + (building.GetInt("build_lv") is <= LastPlainLevel and var level ? $" Lv.{level}" : "");

    /// <summary>Moves the camera to a building and opens a screen, with the building still visible beside it.</summary>
    public static void OpenBeside(string screen, string idu, JsonTree args, Vector2 offset) =>
        ScreenshotsManager.GetBuildingShots(idu, _ => UIMgr.instance.ShowUI(screen, args), offset);

    /// <summary>
    /// Moves the camera above a building and opens its screen. ReturnToCity is skipped when the player is already in
    /// the city, because it would close the open screens.
    /// </summary>
    public static void OpenFocused(string screen, string idu, JsonTree args)
    {
        if (UIMain.inCity)
            Open();
        else
            UIMain.ReturnToCity(Open);

        void Open()
        {
            CameraController.OnFocusBuildingTop(idu, true);
            UIMgr.instance.ShowUI(screen, args);
        }
    }

    public static void ShowModel(XUI screen, string build_id, int level) =>
        screen.FindWidget<XBuildingPicture>("build_model")?.Show(build_id, level);

    public static void ShowTexture(XUI screen, Texture? texture)
    {
        if (texture is not null && screen.FindWidget<Picture>("build_texture") is { } picture)
            picture.Texture = texture;
    }

    /// <summary>
    /// Points an arrow at the screen's "UpgradeBtn" if the current task asks the player to upgrade this building type.
    /// </summary>
    public static void PointAtUpgrade(XUIBehaviour screen, string build_id, ArrowDirection direction)
    {
        if (TaskManager.instance.waitTask is { type: (int)TASK_SUB_TYPE.BUILDING_UPGRADE } task
            && task.target == build_id
            && screen.FindChild("UpgradeBtn") is { ActiveInHierarchy: true } button)
            ArrowManager.ShowArrowAtObj(button, direction, "", 0, null);
    }

    /// <summary>Shows the items that speed up the construction at a slot.</summary>
    /// <param name="done">Called after an item was used, unless <paramref name="owner"/> is hidden by then.</param>
    public static void ShowSpeedUpItems(Component owner, string idu, int start, int end, StdCallbackFunc done)
    {
        const int building = 15;
        UIUseSpeedItem.Show(building, end, end - start, idu,
            choice => GlobalManager.main_actor!.GetZubCityController().AccelBuildingUpgrade(
                choice.GetString("itemId"), choice.GetInt("use_num"), idu, building,
                new XUIEventCallback(owner, _ => done())),
            true, true);
    }
}
