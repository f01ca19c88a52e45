using static Movra.Game.BuildingScreens;

namespace Movra.Game;

/// <summary>
/// Tells what each level and each star of a building gives, the current one marked. Each type of building has a screen
/// of its own that names the columns.
/// </summary>
[RequiresChild("EffectShow/tittle")]
public abstract partial class UIBuildingDetail(params DetailColumn[] columns) : XUI
{
    protected const string LevelTab = "level";
    protected const string StarTab = "star";

    private int m_told;

    protected UIToggleEx toggle { get; private set; } = null!;

    protected string build_id { get; private set; } = "";

    protected int build_lv { get; private set; }

    protected int build_idu { get; private set; }

    /// <summary>The tab of the stars is offered this time.</summary>
    protected bool m_show_star { get; private set; }

    protected Button m_toggle_last { get; private set; } = null!;

    protected Button m_toggle_next { get; private set; } = null!;

    /// <summary>False for types that have no stars.</summary>
    protected bool m_have_star_page { get; set; } = true;

    protected JsonTree Levels => ConfigManager.GetConfig("building", build_id) ?? JsonTree.Empty;

    private int LevelInCity =>
        GlobalManager.main_actor!.GetZubCityController().GetBuildLvByIdu(NumberFormat.Key(build_idu));

    private string Tab => toggle.currentTab?.Name == StarTab ? StarTab : LevelTab;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        SetBuildingTexture(e.ps.GetObject("tex") as Texture);
        m_show_star = m_have_star_page;
        xSubObject("Toggle/star").SetActive(m_show_star);
        InitData(e.ps);
        // A lone tab is no choice.
        toggle.Object.SetActive(toggle.Object.GetSubObjects().All(tab => tab.ActiveSelf));
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        ScreenshotsManager.OnNeedScreenUIClose(NumberFormat.Key(build_idu));
    }

    public virtual void SetBuildingTexture(Texture? texture) => ShowTexture(this, texture);

    protected static void OpenBeside(string screen, string build_id, int build_lv, string idu,
        Vector2 offset = default) =>
        BuildingScreens.OpenBeside(screen, idu, Arguments(build_id, build_lv, idu), offset);

    protected static void OpenFocused(string screen, string build_id, int build_lv, string idu) =>
        BuildingScreens.OpenFocused(screen, idu, Arguments(build_id, build_lv, idu));

    protected override void OnStart()
    {
        base.OnStart();
        InitBtn();
        GlobalManager.main_actor!.GetPropController().SetPropertyChangeEventListenerNextFrameOnce(
            "maincity.building_list", nameof(Follow), this, _ => Follow());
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

    protected virtual void LastPageAction()
    {
    }

    /// <summary>Reads the arguments and chooses the tab, which fills the table.</summary>
    protected virtual void InitData(JsonTree ps)
    {
        (build_id, build_idu) = (ps.GetString("build_id"), ps.GetInt("build_idu"));
        xLabel("title").Text = Title(build_id);
        xLabel("desc").SetTextKey("castle_explain_" + build_id);
        toggle.SetTab(TakeLevel(ps.GetInt("build_lv")) ? StarTab : LevelTab);
    }

    /// <param name="type">The tab.</param>
    protected virtual void UpdateUI(string type)
    {
        UpdateTitle(type);
        UpdateList(type);
        xWidget<ScrollView>("Panel").ScrollSmooth(0, 0, true);
    }

    /// <summary>The building's work may end while the player reads.</summary>
    private void Follow()
    {
        if (!IsActive() || LevelInCity == m_told)
            return;
        TakeLevel(LevelInCity);
        UpdateList(Tab);
    }

    /// <returns>Whether its stars are what it tells of first.</returns>
    private bool TakeLevel(int level)
    {
        m_told = LevelInCity;
        xLabel("current").Text = $"Lv.{Math.Max(1, level)}";
        ShowModel(this, build_id, level);
        var isStar = (m_show_star && StarsAt(level) >= 1) || build_id == EnumBuildName.Star_Tower;
        build_lv = isStar ? level : Math.Clamp(level, 1, LastPlainLevel);
        return isStar;
    }

    private static JsonTree Arguments(string build_id, int build_lv, string idu) =>
        JsonTree.Create("build_id", build_id, "build_lv", build_lv, "build_idu", idu);
}
