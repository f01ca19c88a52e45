namespace Movra.Game;

/// <summary>Upgrades a house.</summary>
public class UIHouseBuildingInfo : UIUpgradeBuildingInfo
{
    private const string Screen = "HouseBuildingInfoUI";

    public UIHouseBuildingInfo() => m_ui_name = Screen;

    public static void Show(string build_idu) => OpenBeside(Screen, build_idu);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        CheckTask();
    }
}
