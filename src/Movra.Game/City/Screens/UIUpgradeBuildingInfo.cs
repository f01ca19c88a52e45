namespace Movra.Game;

/// <summary>
/// Shows a building and raises it by a level. Each family of buildings has a screen of its own made from this one; what the next level
/// needs and costs is drawn by the <see cref="XBuildingPublicInfo"/> beside it.
/// </summary>
public abstract partial class UIUpgradeBuildingInfo : XUI
{
    // The condition panel closes it along with the real screen when it leads the player elsewhere.
    private const string BarracksScreen = "BarracksBuildingInfoUI";
    private const int FirstStar = 30;

    protected string m_ui_name { get; set; } = "";

    protected ZubCityController m_zubCityCtrl { get; private set; } = null!;

    protected string m_build_id { get; set; } = "";

    protected Texture? m_build_tex { get; private set; }

    /// <summary>The slot.</summary>
    protected string m_build_idu { get; set; } = "";

    protected int m_build_lv { get; set; }

    /// <summary>The row to point out when the player begins too early; -1 when nothing is missing.</summary>
    protected int m_redIndex { get; private set; } = -1;

    protected bool m_redRes { get; private set; }

    protected JsonTree m_curBuild { get; set; } = new();

    protected XBuildingPublicInfo Conditions => field ??= Object.GetComponent<XBuildingPublicInfo>()!;

    private JsonTree? Levels => ConfigManager.GetConfig("building", m_build_id);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        OnShowInit(e);
        xWidget<ScrollView>("effPenal")?.ResetPosition();
        xWidget<ScrollView>("Panel")?.ResetPosition();
        CheckTask();
    }

    public override void OnClose(XEvent e)
    {
        ScreenshotsManager.OnNeedScreenUIClose(m_build_idu);
        base.OnClose(e);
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

    /// <summary>Reads the building anew; other screens call it after a change.</summary>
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
            GlobalManager.LogException(new InvalidDataException($"zub_building == null, id:{m_build_id}, idu:{m_build_idu}"));
        var next = levels?.GetSubJsonTree(Key(m_build_lv + 1));
        ShowTitle();
        xWidget<Sprite>("build_icon").SetSpriteName("Mini" + m_build_id);
        Show("UpgradeInfo", false);
        // Only the star tower opens the way to the stars.
        var isGated = next is not null && m_build_lv == FirstStar && m_zubCityCtrl.GetBuildIduById(EnumBuildName.Star_Tower).Length == 0;
        var hasStars = !isGated && m_build_lv >= FirstStar;
        Show("StarBtn", isGated);
        Show("BigStarG", hasStars);
        Show("ConditionStarList", hasStars && next is not null);
        ShowConditions(next is not null && !isGated);
        if (isGated)
        {
            UpdateEffectDes(levels, m_build_lv + 1, Conditions);
            xButton("StarBtn").SetListener(GoToStarTower);
            return;
        }
        xLabel("condition").SetTextKey(hasStars ? "upgrade_Star_Needed" : "Rampart_49");
        if (hasStars)
            UpdateStarInfo();
        Show("Tips", next is null);
        (m_redIndex, m_redRes) = (-1, false);
        if (next is not null)
        {
            var list = xWidget<XList>("List")!;
            list.Clear();
            Conditions.ShowConditionsList(list, m_build_lv + 1, m_build_id, m_build_idu, m_zubCityCtrl, BarracksScreen, UpdateUI);
            (m_redIndex, m_redRes) = (Conditions.redIndex, Conditions.redRes);
        }
        UpdateRightInfo(levels, m_build_lv + 1, Conditions);
    }

    public virtual void UpdateRightInfo(JsonTree? zub_building, int next_lv, XBuildingPublicInfo info)
    {
        UpdateEffectDes(zub_building, next_lv, info);
        xWidget<ScrollView>("Panel")?.ResetPosition();
        info.ShowBtn("RightInfo", m_build_id, zub_building, next_lv, m_build_idu, m_ui_name, m_zubCityCtrl);
    }

    /// <summary>Points at the button when a task has led the player here.</summary>
    public virtual void CheckTask()
    {
        if (TaskManager.instance.waitTask is { type: (int)TASK_SUB_TYPE.BUILDING_UPGRADE } task && task.target == m_build_id
            && xSubObject("UpgradeBtn") is { ActiveInHierarchy: true } button)
            ArrowManager.ShowArrowAtObj(button, ArrowDirection.RIGHT, "", 0, null);
    }

    public virtual void SetBuildingTexture(Texture? texture)
    {
        Show("build_icon", texture is null);
        if (texture is not null && xWidget<Picture>("build_texture") is { } picture)
            picture.Texture = texture;
    }

    /// <summary>Opens a screen beside its building.</summary>
    protected static void Place(string screen, string build_idu, Vector2 offset = default) => ScreenshotsManager.GetBuildingShots(
        build_idu,
        shot => UIMgr.instance.ShowUI(screen, JsonTree.Create("build_idu", build_idu, "tex", shot.GetObject("tex"))),
        offset);

    /// <summary>Looks at a building from above and opens its screen.</summary>
    protected static void Focus(string screen, string build_idu)
    {
        GlobalManager.cameraController.OnFocusBuildingTop(build_idu, true);
        UIMgr.instance.ShowUI(screen, JsonTree.Create("build_idu", build_idu));
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_zubCityCtrl = GlobalManager.main_actor!.GetZubCityController()!;
        xButton("detailBtn").SetListener(DetailBtnOnClick);
        xButton("RemoveBuildBtn").SetListener(RemoveBuildBtnOnClick);
        xButton("UpgradeBtn").SetListener(UpgradeBtnOnClick);
        xButton("SpeedDiamondBtn").SetListener(SpeedDiamondBtnOnClick);
        xButton("HelpBtn").SetListener(HelpBtnOnClick);
        xButton("FreeBtn").SetListener(FreeBtnClick);
    }

    protected void UpdateEffectDes(JsonTree? zub_building, int next_lv, XBuildingPublicInfo info)
    {
        var current = zub_building?.GetSubJsonTree(Key(m_build_lv));
        var layout = xWidget<XList>("layout")!;
        layout.Clear();
        info.ShowEffectLayout(layout, m_build_id, m_build_lv, current, zub_building?.GetSubJsonTree(Key(next_lv)) ?? current);
    }

    protected void Show(string name, bool isShown) => xSubObject(name)?.SetActive(isShown);

    private static string Key(int level) => level.ToString(CultureInfo.InvariantCulture);

    private void ReadBuilding()
    {
        m_curBuild = m_zubCityCtrl.CurBuildingData(m_build_idu);
        m_build_lv = m_curBuild.GetInt("build_lv");
        m_build_id = m_curBuild.GetString("build_id");
        if (m_curBuild.GetInt("tips") >= 1)
            UIBuildingUpgradeStar.Show(m_build_lv, m_build_idu, m_build_id, m_ui_name);
    }

    private void ShowTitle()
    {
        // The warehouse goes by the name of a house that it replaced.
        var name = Localization.Get("build_name_" + (m_build_id == EnumBuildName.Warehouse ? EnumBuildName.Tavern : m_build_id));
        xLabel("title")!.Text = m_build_lv is >= 1 and <= FirstStar ? $"{name} Lv.{m_build_lv}" : name;
    }

    /// <summary>Without conditions the description takes their room.</summary>
    private void ShowConditions(bool isShown)
    {
        Show("DownDragInfo", isShown);
        Show("RightInfo", isShown);
        if (xWidget<Region>("effPenal") is { } effects)
            effects.Bottom = isShown ? 0 : -xWidget<Region>("UseThisToGetHeight")!.Height;
    }

    private void GoToStarTower()
    {
        CloseUI();
        if (m_zubCityCtrl.FindBuild(EnumBuildName.Star_Tower, false) is { Length: > 0 } slot)
            ZhuChengCityController.MoveToBuildIdu(slot, () => ArrowManager.ShowArrowByBuildIds(slot, false), true);
    }
}
