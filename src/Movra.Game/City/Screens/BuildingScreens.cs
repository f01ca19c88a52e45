namespace Movra.Game;

/// <summary>What all screens of a single building share.</summary>
internal static class BuildingScreens
{
    /// <summary>The highest plain level; stars follow.</summary>
    public const int LastPlainLevel = BuildingRule.LastPlainLevel;

    public const int LevelsPerStar = BuildingRule.LevelsPerStar;

    /// <summary>The stars that a building has at a level.</summary>
    public static int StarsAt(int level) => (level - LastPlainLevel) / LevelsPerStar;

    public static string Title(string build_id) => Localization.Get("build_name_" + build_id);

    /// <summary>The name of a building of the city, with its level unless it has stars.</summary>
    public static string Title(JsonTree building) =>
        Title(building.GetString("build_id"))
            + (building.GetInt("build_lv") is <= LastPlainLevel and var level ? $" Lv.{level}" : "");

    /// <summary>Opens a screen beside its building.</summary>
    public static void OpenBeside(string screen, string idu, JsonTree args, Vector2 offset) =>
        ScreenshotsManager.GetBuildingShots(idu, _ => UIMgr.instance.ShowUI(screen, args), offset);

    /// <summary>
    /// Looks at a building from above and opens its screen. The way to the city would close one that is open already.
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

    /// <summary>Points at the screen's "UpgradeBtn" when a task to raise this type has led the player here.</summary>
    public static void PointAtUpgrade(XUIBehaviour screen, string build_id, ArrowDirection direction)
    {
        if (TaskManager.instance.waitTask is { type: (int)TASK_SUB_TYPE.BUILDING_UPGRADE } task
            && task.target == build_id
            && screen.FindChild("UpgradeBtn") is { ActiveInHierarchy: true } button)
            ArrowManager.ShowArrowAtObj(button, direction, "", 0, null);
    }

    /// <summary>Offers items that speed up the construction at a slot.</summary>
    /// <param name="done">Called when one was used, unless the asker is hidden by then.</param>
    public static void OfferSpeedUp(Component asker, string idu, int start, int end, StdCallbackFunc done)
    {
        const int building = 15;
        UIUseSpeedItem.Show(building, end, end - start, idu,
            choice => GlobalManager.main_actor!.GetZubCityController().AccelBuildingUpgrade(
                choice.GetString("itemId"), choice.GetInt("use_num"), idu, building,
                new XUIEventCallback(asker, _ => done())),
            true, true);
    }
}
