using static Movra.Game.BuildingScreens;

namespace Movra.Game;

/// <summary>
/// Shows a building and upgrades it by one level. Each group of building types has its own derived class. The <see
/// cref="XBuildingPublicInfo"/> on the same object shows what the next level requires and costs.
/// </summary>
[RequiresChild("DownDragInfo/Panel/Info/List", typeof(XList))]
[RequiresChild("ui/LeftInfo/Tips")]
public abstract partial class UIUpgradeBuildingInfo : XUI
{
    // The barracks' screen is closed, too, when the player taps the button beside a required building, which leads to
    // that building.
    private const string BarracksScreen = "BarracksBuildingInfoUI";

    protected string m_ui_name { get; set; } = "";

    protected ZubCityController m_zubCityCtrl { get; private set; } = null!;

    protected string m_build_id { get; set; } = "";

    protected Texture? m_build_tex { get; private set; }

    /// <summary>The id of the building's slot.</summary>
    protected string m_build_idu { get; set; } = "";

    protected int m_build_lv { get; set; }

    /// <summary>
    /// Index of the condition to highlight if the player taps the upgrade button too early; -1 if all conditions are
    /// met.
    /// </summary>
    protected int m_redIndex { get; private set; } = -1;

    /// <summary>Whether the condition to highlight is a missing resource.</summary>
    protected bool m_redRes { get; private set; }

    protected JsonTree m_curBuild { get; set; } = new();

    protected XBuildingPublicInfo UpgradePanel => field ??= Object.Need<XBuildingPublicInfo>();

    private JsonTree? Levels => ConfigManager.GetConfig("building", m_build_id);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        OnShowInit(e);
        FindWidget<ScrollView>("effPenal")?.ResetPosition();
        FindWidget<ScrollView>("Panel")?.ResetPosition();
    }

    public override void OnClose(XEvent e)
    {
        ScreenshotsManager.OnNeedScreenUIClose(m_build_idu);
        base.OnClose(e);
        TaskManager.instance.waitTask = null;
        if (GlobalManager.main_actor != null)
            GlobalManager.main_actor.FireEvent(CommonEventName.Show_MainUI_Queue_View, JsonTree.Create("isShow", true));
    }

    public virtual void OnShowInit(XEvent e)
    {
        m_build_idu = e.ps.GetString("build_idu");
        m_build_tex = e.ps.GetObject("tex") as Texture;
        ReadBuilding();
        UpdateUI();
        SetBuildingTexture(m_build_tex);
    }

    /// <summary>
    /// Reloads the building's data and updates the screen. Other screens call this method after a change.
    /// </summary>
    [Callable]
    public virtual void RefreshView()
    {
        ReadBuilding();
        UpdateUI();
    }

    [Callable]
    public virtual void UpdateUI() => UpdateShowInfo();

    public virtual void UpdateShowInfo()
    {
        var levels = Levels;
        if (levels is null)
            GlobalManager.LogException(
                new InvalidDataException($"zub_building == null, id:{m_build_id}, idu:{m_build_idu}"));
        var nextLevel = m_build_lv + 1;
        var hasNext = levels?.GetSubJsonTree(NumberFormat.ToInvariant(nextLevel)) is not null;
        xLabel("title").Text = m_build_lv is >= 1 and <= MaxLevelWithoutStars
            ? $"{Title(m_build_id)} Lv.{m_build_lv}"
            : Title(m_build_id);
        ShowModel(this, m_build_id, m_curBuild.IsEmpty ? nextLevel : m_build_lv);
        // Check whether the star tower is missing, because buildings can't get stars without it.
        var needsStarTower = hasNext && m_build_lv == MaxLevelWithoutStars
            && m_zubCityCtrl.GetBuildIduById(EnumBuildName.Star_Tower).Length == 0;
        var hasStars = !needsStarTower && m_build_lv >= MaxLevelWithoutStars;
        Show("detailBtn", ZubCityController.GetDetailScreen(m_build_id) is not null);
        Show("StarBtn", needsStarTower);
        Show("BigStarG", hasStars);
        Show("ConditionStarList", hasStars);
        Show("Tips", !hasNext);
        Show("DownDragInfo", hasNext && !needsStarTower);
        Show("RightInfo", hasNext && !needsStarTower);
        if (needsStarTower)
        {
            Show("RemoveBuildBtn", false);
            UpdateEffectDes(levels, nextLevel, UpgradePanel);
            return;
        }
        xLabel("condition").SetTextKey(hasStars ? "upgrade_Star_Needed" : "Rampart_49");
        if (hasStars)
            UpdateStarInfo();
        (m_redIndex, m_redRes) = (-1, false);
        if (hasNext)
        {
            var list = xWidget<XList>("List");
            list.Clear();
            UpgradePanel.ShowConditionsList(list, nextLevel, m_build_id, m_build_idu, m_zubCityCtrl, BarracksScreen,
                UpdateUI);
            (m_redIndex, m_redRes) = (UpgradePanel.redIndex, UpgradePanel.redRes);
        }
        UpdateRightInfo(levels, nextLevel, UpgradePanel);
    }

    public virtual void UpdateRightInfo(JsonTree? levels, int nextLevel, XBuildingPublicInfo upgradePanel)
    {
        UpdateEffectDes(levels, nextLevel, upgradePanel);
        upgradePanel.ShowBtn("RightInfo", m_build_id, levels, nextLevel, m_build_idu, m_ui_name, m_zubCityCtrl);
    }

    /// <summary>
    /// Points an arrow at the upgrade button if the current task asks the player to upgrade this building.
    /// </summary>
    public virtual void CheckTask() => PointAtUpgrade(this, m_build_id, ArrowDirection.RIGHT);

    public virtual void SetBuildingTexture(Texture? texture) => ShowTexture(this, texture);

    protected static void OpenBeside(string screen, string slotId, Vector2 offset = default) =>
        BuildingScreens.OpenBeside(screen, slotId, JsonTree.Create("build_idu", slotId), offset);

    protected static void OpenFocused(string screen, string slotId) =>
        BuildingScreens.OpenFocused(screen, slotId, JsonTree.Create("build_idu", slotId));

    protected override void OnStart()
    {
        base.OnStart();
        m_zubCityCtrl = GlobalManager.main_actor!.GetZubCityController();
        xButton("detailBtn").SetListener(DetailBtnOnClick);
        xButton("RemoveBuildBtn").SetListener(RemoveBuildBtnOnClick);
        xButton("UpgradeBtn").SetListener(() =>
        {
            if (!AskToConfirmStar())
                UpgradeBtnOnClick();
        });
        xButton("SpeedDiamondBtn").SetListener(() =>
        {
            if (!AskToConfirmStar())
                SpeedDiamondBtnOnClick();
        });
        xButton("HelpBtn").SetListener(HelpBtnOnClick);
        xButton("FreeBtn").SetListener(FreeBtnClick);
        xButton("StarBtn").SetListener(GoToStarTower);
        // Update the screen when resources or buffs change, because conditions, costs and times depend on them.
        foreach (var path in (ReadOnlySpan<string>)["user_info.score", "update_buff", "time_buff"])
            GlobalManager.main_actor!.GetPropController().SetPropertyChangeEventListenerNextFrameOnce(
                path, "resources", this, _ =>
                {
                    if (IsActive())
                        UpdateUI();
                });
        // Update the screen when a building is completed, because it may be a condition or the building shown here.
        UIMgr.instance.eventService.SetEventListener("build_complete", this, e =>
        {
            if (!IsActive())
                return;
            if (e.ps.GetString("idu") != m_build_idu)
                UpdateUI();
            else if (m_zubCityCtrl.GetBuildLvByIdu(m_build_idu) != m_build_lv)
                RefreshView();
        });
    }

    protected void UpdateEffectDes(JsonTree? levels, int nextLevel, XBuildingPublicInfo upgradePanel)
    {
        var current = levels?.GetSubJsonTree(NumberFormat.ToInvariant(m_build_lv));
        var layout = xWidget<XLayout>("layout");
        layout.Clear();
        upgradePanel.ShowEffectLayout(layout, m_build_id, m_build_lv, current,
            levels?.GetSubJsonTree(NumberFormat.ToInvariant(nextLevel)) ?? current);
        layout.Layout();
    }

    protected void Show(string name, bool isShown) => FindChild(name)?.SetActive(isShown);

    /// <summary>Reads the building's data. If it has earned a star, also asks the player to confirm the star.</summary>
    private void ReadBuilding()
    {
        m_curBuild = m_zubCityCtrl.CurBuildingData(m_build_idu);
        m_build_lv = m_curBuild.GetInt("build_lv");
        m_build_id = m_curBuild.GetString("build_id");
        AskToConfirmStar();
    }

    /// <summary>
    /// Asks the player to confirm the star that the building has earned. Returns false if there is none or if it
    /// can't be confirmed yet.
    /// </summary>
    private bool AskToConfirmStar()
    {
        // Wait until the construction has ended, because the server refuses earlier confirmations.
        if (m_zubCityCtrl.CurBuildingData(m_build_idu).GetInt("tips") < 1
            || m_zubCityCtrl.BuildingIsInQueue(m_build_idu))
            return false;
        UIBuildingUpgradeStar.Show(m_build_lv, m_build_idu, m_build_id, m_ui_name);
        return true;
    }

    private void GoToStarTower()
    {
        CloseUI();
        if (m_zubCityCtrl.FindBuild(EnumBuildName.Star_Tower, false) is not { Length: > 0 } slotId)
            return;
        // Preselect the star tower in the list of buildings, because other buildings fit on this slot too.
        GlobalManager.main_actor!.GetGuideController()
            .SetGuideTempData(GuideController.GUIDE_BUILD, JsonTree.Create("build_id", EnumBuildName.Star_Tower));
        ZhuChengCityController.MoveToBuildIdu(slotId, () => ArrowManager.ShowArrowByBuildIds(slotId, false), true);
    }
}
