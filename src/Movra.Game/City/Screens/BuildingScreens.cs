namespace Movra.Game;

/// <summary>Helpers for the screens that belong to a single building.</summary>
internal static class BuildingScreens
{
    /// <summary>The highest level without stars. A building gets a star for every ten levels above it.</summary>
    public const int MaxLevelWithoutStars = BuildingRule.MaxLevelWithoutStars;

    public const int LevelsPerStar = BuildingRule.LevelsPerStar;

    /// <summary>Returns the number of stars that a building has at a level.</summary>
    public static int StarsAt(int level) => (level - MaxLevelWithoutStars) / LevelsPerStar;

    public static string Title(string buildingType) => Localization.Get("build_name_" + buildingType);

    /// <summary>Returns the name of a building in the city, followed by its level unless it has stars.</summary>
    public static string Title(JsonTree building) =>
        Title(building.GetString("build_id"))
            + (building.GetInt("build_lv") is <= MaxLevelWithoutStars and var level ? $" Lv.{level}" : "");

    /// <summary>
    /// Moves the camera to a building and opens a screen beside it, so that the building stays visible.
    /// </summary>
    public static void OpenBeside(string screen, string slotId, JsonTree args, Vector2 offset) =>
        ScreenshotsManager.GetBuildingShots(slotId, _ => UIMgr.instance.ShowUI(screen, args), offset);

    /// <summary>
    /// Opens a building's screen with the camera above the building. Only calls ReturnToCity if the player isn't in the
    /// city, because that method closes all open screens.
    /// </summary>
    public static void OpenFocused(string screen, string slotId, JsonTree args)
    {
        if (UIMain.inCity)
            Open();
        else
            UIMain.ReturnToCity(Open);

        void Open()
        {
            CameraController.OnFocusBuildingTop(slotId, true);
            UIMgr.instance.ShowUI(screen, args);
        }
    }

    public static void ShowModel(XUI screen, string buildingType, int level) =>
        screen.FindWidget<XBuildingPicture>("build_model")?.Show(buildingType, level);

    public static void ShowTexture(XUI screen, Texture? texture)
    {
        if (texture is not null && screen.FindWidget<Picture>("build_texture") is { } picture)
            picture.Texture = texture;
    }

    /// <summary>
    /// Shows an arrow at the screen's "UpgradeBtn" if the current task is to upgrade a building of this type.
    /// </summary>
    public static void PointAtUpgrade(XUIBehaviour screen, string buildingType, ArrowDirection direction)
    {
        if (TaskManager.instance.waitTask is { type: (int)TASK_SUB_TYPE.BUILDING_UPGRADE } task
            && task.target == buildingType
            && screen.FindChild("UpgradeBtn") is { ActiveInHierarchy: true } button)
            ArrowManager.ShowArrowAtObj(button, direction, "", 0, null);
    }

    /// <summary>Shows the items that speed up the construction at a slot.</summary>
    /// <param name="onItemUsed">Called after an item has been used, unless <paramref name="owner"/> is hidden by
    /// then.</param>
    public static void ShowSpeedUpItems(Component owner, string slotId, int startTime, int endTime,
        StdCallbackFunc onItemUsed)
    {
        const int itemType = 15;
        UIUseSpeedItem.Show(itemType, endTime, endTime - startTime, slotId,
            choice => GlobalManager.main_actor!.GetZubCityController().AccelBuildingUpgrade(
                choice.GetString("itemId"), choice.GetInt("use_num"), slotId, itemType,
                new XUIEventCallback(owner, _ => onItemUsed())),
            true, true);
    }
}
