/*
 * Reuses the inherited upgrade screen under its own screen name, which Show and the constructor
 * share, and tells the guides when it has been shown.
 */
namespace Movra.Game;

/// <summary>Upgrades a barracks.</summary>
public class UIBarracksBuildingInfo : UIUpgradeBuildingInfo
{
    private const string Screen = "BarracksBuildingInfoUI";

    public UIBarracksBuildingInfo() => m_ui_name = Screen;

    public static void Show(string slotId) => OpenFocused(Screen, slotId);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        GlobalManager.instance.guideMgr?.TriggerGuide("EnterView", "view_barrack_build");
    }
}
