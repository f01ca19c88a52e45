using static Movra.Game.BuildingScreens;

namespace Movra.Game;

/// <summary>
/// Lists the benefits of each level and each star of a building, and marks the current one. Each building type has its
/// own derived class, which defines the columns.
/// </summary>
[RequiresChild("EffectShow/tittle")]
public abstract partial class UIBuildingDetail(params LevelTableColumn[] columns) : XUI
{
    protected const string LevelTab = "level";
    protected const string StarTab = "star";

    private int m_lastCityLevel;

    protected UIToggleEx toggle { get; private set; } = null!;

    protected string build_id { get; private set; } = "";

    protected int build_lv { get; private set; }

    protected int build_idu { get; private set; }

    /// <summary>Whether the screen has a tab for stars.</summary>
    protected bool m_show_star { get; private set; }

    protected Button m_toggle_last { get; private set; } = null!;

    protected Button m_toggle_next { get; private set; } = null!;

    /// <summary>Whether buildings of this type can have stars.</summary>
    protected bool m_have_star_page { get; set; } = true;

    protected JsonTree Levels => ConfigManager.GetConfig("building", build_id) ?? JsonTree.Empty;

    private int LevelInCity =>
        GlobalManager.main_actor!.GetZubCityController().GetBuildLvByIdu(NumberFormat.ToInvariant(build_idu));

    private string Tab => toggle.currentTab?.Name == StarTab ? StarTab : LevelTab;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        SetBuildingTexture(e.ps.GetObject("tex") as Texture);
        m_show_star = m_have_star_page;
        xSubObject("Toggle/star").SetActive(m_show_star);
        InitData(e.ps);
        // Hide the tab bar unless both tabs are available.
        toggle.Object.SetActive(toggle.Object.GetSubObjects().All(tab => tab.ActiveSelf));
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        ScreenshotsManager.OnNeedScreenUIClose(NumberFormat.ToInvariant(build_idu));
    }

    public virtual void SetBuildingTexture(Texture? texture) => ShowTexture(this, texture);

    protected static void OpenBeside(string screen, string buildingType, int build_lv, string slotId,
        Vector2 offset = default) =>
        BuildingScreens.OpenBeside(screen, slotId, Arguments(buildingType, build_lv, slotId), offset);

    protected static void OpenFocused(string screen, string buildingType, int build_lv, string slotId) =>
        BuildingScreens.OpenFocused(screen, slotId, Arguments(buildingType, build_lv, slotId));

    protected override void OnStart()
    {
        base.OnStart();
        InitBtn();
        GlobalManager.main_actor!.GetPropController().SetPropertyChangeEventListenerNextFrameOnce(
            "maincity.building_list", nameof(OnBuildingListChanged), this, _ => OnBuildingListChanged());
    }

    protected virtual void InitBtn()
    {
        toggle = xWidget<UIToggleEx>("Toggle").SetListener(ToggleAction);
        (m_toggle_last, m_toggle_next) = (xButton("toggle_last"), xButton("toggle_next"));
        m_toggle_last.Object.SetActive(false);
        m_toggle_next.Object.SetActive(false);
    }

    protected virtual void ToggleAction() => UpdateUI(Tab);

    protected virtual void NextPageAction()
    {
    }

    /// <summary>Called when the player taps the button for the previous page.</summary>
    protected virtual void LastPageAction()
    {
    }

    /// <summary>Reads the arguments and selects the tab, which fills the table.</summary>
    protected virtual void InitData(JsonTree parameters)
    {
        (build_id, build_idu) = (parameters.GetString("build_id"), parameters.GetInt("build_idu"));
        xLabel("title").Text = Title(build_id);
        xLabel("desc").SetTextKey("castle_explain_" + build_id);
        toggle.SetTab(SetLevel(parameters.GetInt("build_lv")) ? StarTab : LevelTab);
    }

    /// <param name="tab">The selected tab.</param>
    protected virtual void UpdateUI(string tab)
    {
        UpdateTitle(tab);
        UpdateList(tab);
        xWidget<ScrollView>("Panel").ScrollSmooth(0, 0, true);
    }

    /// <summary>Updates the table if the building's level has changed while the screen is open.</summary>
    private void OnBuildingListChanged()
    {
        if (!IsActive() || LevelInCity == m_lastCityLevel)
            return;
        SetLevel(LevelInCity);
        UpdateList(Tab);
    }

    /// <summary>Shows the building at the given level.</summary>
    /// <returns>Whether the star tab should be selected when the screen opens.</returns>
    private bool SetLevel(int level)
    {
        m_lastCityLevel = LevelInCity;
        xLabel("current").Text = $"Lv.{Math.Max(1, level)}";
        ShowModel(this, build_id, level);
        var isStar = (m_show_star && StarsAt(level) >= 1) || build_id == EnumBuildName.Star_Tower;
        build_lv = isStar ? level : Math.Clamp(level, 1, MaxLevelWithoutStars);
        return isStar;
    }

    private static JsonTree Arguments(string buildingType, int build_lv, string slotId) =>
        JsonTree.Create("build_id", buildingType, "build_lv", build_lv, "build_idu", slotId);
}
