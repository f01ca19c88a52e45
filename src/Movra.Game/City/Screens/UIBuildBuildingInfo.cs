namespace Movra.Game;

/// <summary>Builds a new building on an empty slot.</summary>
public class UIBuildBuildingInfo : UIUpgradeBuildingInfo
{
    private const string Screen = "BuildBuildingInfoUI";
    private const string View = "view_building";

    public UIBuildBuildingInfo() => m_ui_name = Screen;

    public static void Show(string build_name, int build_index) =>
        Show(build_name, build_index.ToString(CultureInfo.InvariantCulture));

    /// <summary>Opens the screen when the tutorial asks the player to build something.</summary>
    /// <param name="buildDisplayName">The name of the slot's object. The slot's number follows the first "_".</param>
    public static void GuideShow(string build_name, string buildDisplayName) =>
        Show(build_name, buildDisplayName.Split('_')[1]);

    public override void OnShowInit(XEvent e)
    {
        m_build_idu = e.ps.GetString("build_index");
        m_build_id = e.ps.GetString("build_name");
        m_curBuild = new JsonTree();
        // Stores the level before the first one: 0 for most buildings, but 39 for the star tower, which begins at level
        // 40.
        m_build_lv = Math.Max(0, XBuildingPublicInfo.FirstLevel(ConfigManager.GetConfig("building", m_build_id)) - 1);
        GuideActionManager.ForceAddClickRect("btn_build_ok", xSubObject("UpgradeBtn"));
        GlobalManager.instance.guideMgr?.TriggerGuide("EnterView", View);
        UpdateUI();
        CheckTask();
    }

    public override void CheckTask() =>
        BuildingController.CheckTaskUpgradeGrowTask(xSubObject("UpgradeBtn"), m_build_id, true);

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        GlobalManager.instance.guideMgr?.TriggerGuide("ExitView", View);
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
            m_zubCityCtrl.AddBuilding(m_build_id, m_build_idu, 0, _ => CloseWith(StartSound));
    }

    public override void SpeedDiamondBtnOnClick()
    {
        if (!Conditions.canDiamondSpeedUp)
        {
            ShowRedItem();
            return;
        }
        PayForInstantUpgrade(ZubShopController.EUseDiamondTipFlag.ONE_KEY_BUILD_BUILDING, () =>
            m_zubCityCtrl.SpeedUpgradeBuilding(m_build_id, m_build_idu, 1, _ => CloseWith("sound/building_UP_public")));
    }

    protected override void OnStart()
    {
        base.OnStart();
        GlobalManager.main_actor!.GetPropController().SetPropertyChangeEventListener("bagView.item_list", this, _ =>
        {
            // Skips the update while the screen is hidden, because it would register guide targets and show arrows.
            if (IsActive())
                UpdateUI();
        });
    }

    private static void Show(string build_name, string build_index) =>
        BuildingScreens.OpenBeside(Screen, build_index,
            JsonTree.Create("build_name", build_name, "build_index", build_index), Vector2.Zero);
}
