namespace Movra.Game;

/// <summary>Raises the wall.</summary>
public class UICastleWallBuildingInfo : UIUpgradeBuildingInfo
{
    private const string Screen = "CastleWallBuildingInfoUI";

    public UICastleWallBuildingInfo() => m_ui_name = Screen;

    public static void Show(string build_idu) => ScreenshotsManager.GetBuildingShots(
        build_idu,
        shot => UIMgr.instance.ShowUI(Screen, JsonTree.Create("build_idu", build_idu, "tex", shot.GetObject("tex"))),
        ScreenshotsManager.WALL_OFFSET);
}
