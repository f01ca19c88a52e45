namespace Movra.Game;

/// <summary>Raises the watchtower.</summary>
public class UIWatchTowerBuildingInfo : UIUpgradeBuildingInfo
{
    private const string Screen = "WatchTowerBuildingInfoUI";

    public UIWatchTowerBuildingInfo() => m_ui_name = Screen;

    public static void Show(string build_idu) => ScreenshotsManager.GetBuildingShots(
        build_idu,
        shot => UIMgr.instance.ShowUI(Screen, JsonTree.Create("build_idu", build_idu, "tex", shot.GetObject("tex"))),
        ScreenshotsManager.WATCH_TOWER_OFFSET);
}
