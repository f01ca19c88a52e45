namespace Movra.Game;

/// <summary>Asks for confirmation and then demolishes a building.</summary>
public class UIRemoveBuilding : XUI
{
    private string m_build_id = "";
    private string m_build_idu = "";

    public UIRemoveBuilding() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public static void Show(string buildingType, string slotId) =>
        UIMgr.instance.ShowUI("RemoveBuildingUI", JsonTree.Create("build_id", buildingType, "build_idu", slotId));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (m_build_id, m_build_idu) = (e.ps.GetString("build_id"), e.ps.GetString("build_idu"));
        xLabel("title").Text = BuildingScreens.Title(m_build_id);
        BuildingScreens.ShowModel(this, m_build_id,
            GlobalManager.main_actor!.GetZubCityController().GetBuildLvByIdu(m_build_idu));
    }

    protected override void OnStart()
    {
        base.OnStart();
        xLabel("Desc").SetTextKey("build_prompt_M5");
        xButton("CancelBtn").SetListener(CloseUI);
        xButton("SureBtn").SetListener(() =>
            GlobalManager.main_actor!.GetZubCityController().RemoveBuilding(m_build_id, m_build_idu, _ =>
            {
                UIMgr.instance.ShowMessage(Localization.Get("guild_removeFinish"));
                CloseUI();
            }));
    }
}
