namespace Movra.Game;

/// <summary>Raises houses.</summary>
public class UIHouseBuildingInfo : UIUpgradeBuildingInfo
{
    private const string Screen = "HouseBuildingInfoUI";

    public UIHouseBuildingInfo() => m_ui_name = Screen;

    public static void Show(string build_idu) => ScreenshotsManager.GetBuildingShots(
        build_idu,
        shot => UIMgr.instance.ShowUI(Screen, JsonTree.Create("build_idu", build_idu, "tex", shot.GetObject("tex"))),
        Vector2.Zero);
}
