namespace Movra.Game;

/// <summary>
/// Tells what each level and each star of a building gives, the current one marked. Each type of building has a screen of its own that
/// names the columns.
/// </summary>
[RequiresChild("title", typeof(Label))]
[RequiresChild("desc", typeof(Label))]
[RequiresChild("Toggle", typeof(UIToggleEx))]
[RequiresChild("toggle_last", typeof(Button))]
[RequiresChild("toggle_next", typeof(Button))]
[RequiresChild("EffectShow")]
[RequiresChild("Panel", typeof(ScrollView))]
[RequiresChild("list", typeof(XList))]
public abstract class UIBuildingDetail(params DetailColumn[] columns) : XUI
{
    protected const string LevelTab = "level";
    protected const string StarTab = "star";

    private const int HighestLevel = 30;
    private const int LevelsPerStar = 10;
    private const string Marked = "bg_hengdi";

    protected UIToggleEx toggle { get; private set; } = null!;

    protected string build_id { get; private set; } = "";

    protected int build_lv { get; private set; }

    protected int build_idu { get; private set; }

    protected Button m_toggle_last { get; private set; } = null!;

    protected Button m_toggle_next { get; private set; } = null!;

    protected virtual int Page => 1;

    /// <summary>The columns that say something of any level.</summary>
    protected List<DetailColumn> Shown { get; private set; } = [];

    protected JsonTree Levels => ConfigManager.GetConfig("building", build_id) ?? JsonTree.Empty;

    private ZubCityController City { get; set; } = null!;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        SetBuildingTexture(e.ps.GetObject("tex") as Texture);
        InitData(e.ps);
    }

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        ScreenshotsManager.OnNeedScreenUIClose(build_idu.ToString(CultureInfo.InvariantCulture));
    }

    public virtual void SetBuildingTexture(Texture? texture)
    {
        if (texture is not null && xWidget<Picture>("build_texture") is { } picture)
            picture.Texture = texture;
    }

    /// <summary>Opens a screen beside its building.</summary>
    protected static void Place(string screen, string build_id, int build_lv, string idu, Vector2 offset = default) =>
        ScreenshotsManager.GetBuildingShots(idu, shot => Open(screen, build_id, build_lv, idu, shot.GetObject("tex")), offset);

    /// <summary>Looks at a building from above and opens its screen.</summary>
    protected static void Focus(string screen, string build_id, int build_lv, string idu)
    {
        GlobalManager.cameraController.OnFocusBuildingTop(idu, true);
        Open(screen, build_id, build_lv, idu, null);
    }

    protected override void OnStart()
    {
        base.OnStart();
        City = GlobalManager.main_actor!.GetZubCityController()!;
        InitBtn();
    }

    protected virtual void InitBtn()
    {
        toggle = xWidget<UIToggleEx>("Toggle")!.SetListener(ToggleAction);
        (m_toggle_last, m_toggle_next) = (xButton("toggle_last")!, xButton("toggle_next")!);
        m_toggle_last.Object.SetActive(false);
        m_toggle_next.Object.SetActive(false);
    }

    protected virtual void ToggleAction() => UpdateUI(toggle.currentTab?.Name == StarTab ? StarTab : LevelTab);

    protected virtual void UpdateUI(string type)
    {
        UpdateTitle(type);
        UpdateList(type);
    }

    /// <summary>How many stars the type's table tells of.</summary>
    protected virtual int CountStars(JsonTree levels) => Math.Max(0, (levels.Count - HighestLevel) / LevelsPerStar);

    /// <summary>Names the columns of the page.</summary>
    protected virtual void UpdateTitle(string type)
    {
        FillCells(xSubObject("tittle")!, xSubObject("heading")!, [(LevelTab, Localization.Get(type == LevelTab ? "word_grade" : "Maincity_349")),
            .. Columns().Select(column => (column.Label, Localization.Get(column.Title)))]);
    }

    /// <summary>Fills the page with a row for each level, or for each star that the building has and the next one.</summary>
    protected virtual void UpdateList(string type)
    {
        var levels = Levels;
        var star = (build_lv - HighestLevel) / LevelsPerStar;
        Fill(type == StarTab
            ? Enumerable.Range(1, CountStars(levels)).Select(s => (s, levels.GetSubJsonTree(Key(HighestLevel + LevelsPerStar * s)), s == star))
            : Enumerable.Range(1, HighestLevel).Select(lv => (lv, levels.GetSubJsonTree(Key(lv)), lv == build_lv)), type, star);
    }

    /// <summary>Fills the page with numbered rows. Levels that the table lacks are left out.</summary>
    protected void Fill(IEnumerable<(int Number, JsonTree? Level, bool IsCurrent)> rows, string type, int star)
    {
        var list = xWidget<XList>("list")!;
        list.Clear();
        foreach (var (number, level, isCurrent) in rows)
        {
            if (level is null)
                continue;
            var row = list.AddElement(false)!;
            if (!City.CheckStarEffectShow(type, number, star, row))
                continue;
            if (isCurrent)
                row.Object.GetComponent<Sprite>().SetSpriteName(Marked);
            FillCells(row.Object.FindSubObject("cells")!, xSubObject(isCurrent ? "heading" : "cell")!, [(LevelTab, Key(number)), .. Columns().Select(column => (column.Label, column.Read(level)))]);
        }
        xWidget<ScrollView>("Panel")!.ScrollSmooth(0, 0, true);
    }

    /// <summary>Gives a row one text for each column.</summary>
    protected static void FillCells(SceneObject row, SceneObject template, IEnumerable<(string Name, string Text)> texts)
    {
        row.DestroyAllChildren();
        foreach (var (name, text) in texts)
        {
            var cell = template.Clone(row);
            cell.Name = name;
            cell.SetActive(true);
            cell.GetComponent<Label>()!.Text = text;
        }
    }

    protected static string Key(int number) => number.ToString(CultureInfo.InvariantCulture);

    private static void Open(string screen, string build_id, int build_lv, string idu, object? tex) =>
        UIMgr.instance.ShowUI(screen, JsonTree.Create("build_id", build_id, "build_lv", build_lv, "build_idu", idu, "tex", tex));

    private IEnumerable<DetailColumn> Columns() => Shown.Where(column => column.Page == Page);

    private void InitData(JsonTree ps)
    {
        (build_id, build_lv, build_idu) = (ps.GetString("build_id"), ps.GetInt("build_lv"), ps.GetInt("build_idu"));
        xLabel("title").SetTextKey("build_name_" + (build_id == EnumBuildName.Warehouse ? EnumBuildName.Tavern : build_id));
        xLabel("desc").SetTextKey("castle_explain_" + build_id);
        var levels = Levels;
        Shown = [.. columns.Where(column => column.Form == DetailForm.Own || levels.Values.OfType<JsonTree>().Any(level => column.Read(level) is not ("" or "0")))];
        var hasStars = CountStars(levels) > 0;
        xSubObject("Toggle/star")!.SetActive(hasStars);
        if (build_id == EnumBuildName.Star_Tower || (hasStars && build_lv >= HighestLevel + LevelsPerStar))
        {
            toggle.SetTab(StarTab);
            return;
        }
        build_lv = Math.Clamp(build_lv, 1, HighestLevel);
        toggle.SetTab(LevelTab);
    }
}
