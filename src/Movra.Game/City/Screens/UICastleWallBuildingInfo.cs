namespace Movra.Game;

/// <summary>Upgrades the wall.</summary>
public class UICastleWallBuildingInfo : UIUpgradeBuildingInfo
{
    private const string Screen = "CastleWallBuildingInfoUI";

    public UICastleWallBuildingInfo() => m_ui_name = Screen;

    public static void Show(string slotId) => OpenBeside(Screen, slotId, ScreenshotsManager.WALL_OFFSET);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        CheckTask();
    }
}
