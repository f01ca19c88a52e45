namespace Movra.Game;

/// <summary>Upgrades resource buildings, houses, hospitals and drill camps.</summary>
public class UIResourcesBuildingInfo : UIUpgradeBuildingInfo
{
    private const string Screen = "ResourcesBuildingInfoUI";

    public UIResourcesBuildingInfo() => m_ui_name = Screen;

    /// <summary>Opens the screen, unless a guide is leading the player to another building.</summary>
    public static void Show(string slotId)
    {
        if (TaskController.isGuiding && GlobalManager.instance.guideMgr?.m_jumpBuildId is { Length: > 0 } target
            && target != slotId)
            return;
        OpenBeside(Screen, slotId);
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        CheckTask();
    }

    public override void RemoveBuildBtnOnClick()
    {
        if (m_build_id == EnumBuildName.Hospital && m_zubCityCtrl.HospitalHurtSoldier())
            UIMgr.instance.ShowMessage(Localization.Get("Maincity_171"));
        else
            base.RemoveBuildBtnOnClick();
    }
}
