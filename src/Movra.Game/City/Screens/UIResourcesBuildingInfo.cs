namespace Movra.Game;

/// <summary>Raises fields, houses, hospitals and drill camps.</summary>
public class UIResourcesBuildingInfo : UIUpgradeBuildingInfo
{
    private const string Screen = "ResourcesBuildingInfoUI";

    public UIResourcesBuildingInfo() => m_ui_name = Screen;

    public static void Show(string build_idu) => Place(Screen, build_idu);

    public override void RemoveBuildBtnOnClick()
    {
        var soldiers = GlobalManager.main_actor!.GetPropController()!.GetSubJsonTree("soldier_list") ?? JsonTree.Empty;
        if (m_build_id == EnumBuildName.Hospital && soldiers.Values.OfType<JsonTree>().Any(soldier => soldier.GetInt("hurt") > 0))
            UIMgr.instance.ShowMessage(Localization.Get("Maincity_171"));
        else
            base.RemoveBuildBtnOnClick();
    }
}
