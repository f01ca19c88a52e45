namespace Movra.Game;

/// <summary>Upgrades the watchtower.</summary>
public class UIWatchTowerBuildingInfo : UIUpgradeBuildingInfo
{
    private const string Screen = "WatchTowerBuildingInfoUI";

    public UIWatchTowerBuildingInfo() => m_ui_name = Screen;

    public static void Show(string slotId) => OpenBeside(Screen, slotId, ScreenshotsManager.WATCH_TOWER_OFFSET);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        CheckTask();
    }
}
