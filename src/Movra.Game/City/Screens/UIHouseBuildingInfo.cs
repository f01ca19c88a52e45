namespace Movra.Game;

/// <summary>Upgrades a house.</summary>
public class UIHouseBuildingInfo : UIUpgradeBuildingInfo
{
    private const string Screen = "HouseBuildingInfoUI";

    public UIHouseBuildingInfo() => m_ui_name = Screen;

    public static void Show(string slotId) => OpenBeside(Screen, slotId);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        CheckTask();
    }
}
