namespace Movra.Game;

/// <summary>Lets the player construct a building on an empty slot.</summary>
public class UIBuildBuildingInfo : UIUpgradeBuildingInfo
{
    private const string Screen = "BuildBuildingInfoUI";
    private const string GuideView = "view_building";

    public UIBuildBuildingInfo() => m_ui_name = Screen;

    public static void Show(string buildingType, int slotId) =>
        Show(buildingType, slotId.ToString(CultureInfo.InvariantCulture));

    /// <summary>Opens the screen when the tutorial asks the player to build something.</summary>
    /// <param name="buildDisplayName">The name of the slot's object. It contains the slot's id after the first
    /// "_".</param>
    public static void GuideShow(string buildingType, string buildDisplayName) =>
        Show(buildingType, buildDisplayName.Split('_')[1]);

    public override void OnShowInit(XEvent e)
    {
        m_build_idu = e.ps.GetString("build_index");
        m_build_id = e.ps.GetString("build_name");
        m_curBuild = new JsonTree();
        // Store the level before the first one. That is 0 for most buildings, but 39 for the star tower, whose levels
        // begin at 40.
        m_build_lv = Math.Max(0, XBuildingPublicInfo.FirstLevel(ConfigManager.GetConfig("building", m_build_id)) - 1);
        GuideActionManager.ForceAddClickRect("btn_build_ok", xSubObject("UpgradeBtn"));
        GlobalManager.instance.guideMgr?.TriggerGuide("EnterView", GuideView);
        UpdateUI();
        CheckTask();
    }

    public override void CheckTask() =>
        BuildingController.CheckTaskUpgradeGrowTask(xSubObject("UpgradeBtn"), m_build_id, true);

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        GlobalManager.instance.guideMgr?.TriggerGuide("ExitView", GuideView);
    }

    public override void UpdateStarInfo()
    {
        Show("ConditionStarList", false);
        UpdateBigStarInfo(m_build_lv + 1);
        UpdateConditionStarList(m_build_lv + 1);
    }

    public override void UpgradeBtnOnClick()
    {
        if (m_redIndex != -1)
            ShowRedItem();
        else
            m_zubCityCtrl.AddBuilding(m_build_id, m_build_idu, 0, _ => CloseWithSound(StartSound));
    }

    public override void SpeedDiamondBtnOnClick()
    {
        if (!UpgradePanel.canDiamondSpeedUp)
        {
            ShowRedItem();
            return;
        }
        ConfirmInstantUpgrade(ZubShopController.EUseDiamondTipFlag.ONE_KEY_BUILD_BUILDING, () =>
            m_zubCityCtrl
                .SpeedUpgradeBuilding(m_build_id, m_build_idu, 1, _ => CloseWithSound("sound/building_UP_public")));
    }

    protected override void OnStart()
    {
        base.OnStart();
        GlobalManager.main_actor!.GetPropController().SetPropertyChangeEventListener("bagView.item_list", this, _ =>
        {
            // Don't update the screen while it is hidden, because the update would register guide targets and show
            // arrows.
            if (IsActive())
                UpdateUI();
        });
    }

    private static void Show(string buildingType, string slotId) =>
        BuildingScreens.OpenBeside(Screen, slotId,
            JsonTree.Create("build_name", buildingType, "build_index", slotId), Vector2.Zero);
}
