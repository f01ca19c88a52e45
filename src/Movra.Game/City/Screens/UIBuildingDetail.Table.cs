using static Movra.Game.BuildingScreens;

namespace Movra.Game;

// Fills the table. The derived class defines the columns.
public abstract partial class UIBuildingDetail
{
    private const string CurrentRowSprite = "bg_hengdi";
    private const string EmptyCellText = "–";

    /// <summary>The current page, starting at 1.</summary>
    protected virtual int Page => 1;

    /// <summary>The number of the last page that has a column to show.</summary>
    protected int LastPage => Math.Max(1, columns.Where(IsFilled).Max(static column => column.Page));

    private List<LevelTableColumn> VisibleColumns =>
        [.. columns.Where(column => column.Page == Page && IsFilled(column))];

    /// <summary>Shows the titles of the page's columns.</summary>
    protected virtual void UpdateTitle(string tab) => ShowTitles(tab == LevelTab ? "word_grade" : "Maincity_349");

    /// <summary>
    /// Fills the page. The level tab has a row for each level. The star tab has a row for each star of the building,
    /// and one for the next star.
    /// </summary>
    protected virtual void UpdateList(string tab)
    {
        var list = GetListByPage();
        var levels = Levels;
        var visibleColumns = VisibleColumns;
        var (starCount, rowCount) = GetStarAndCount(tab, levels);
        var city = GlobalManager.main_actor!.GetZubCityController();
        for (var rowNumber = 1; rowNumber <= rowCount; rowNumber++)
        {
            if (GetLevelRow(tab, rowNumber) is not { } level)
                continue;
            var row = list.AddElement(false)!;
            if (city.CheckStarEffectShow(tab, rowNumber, starCount, row))
                FillRow(row, NumberFormat.ToInvariant(rowNumber), visibleColumns, column => column.GetText(level),
                    rowNumber == (tab == StarTab ? starCount : build_lv));
        }
    }

    /// <summary>
    /// Returns the building's number of stars (0 on the level tab) and the number of rows that the tab can have.
    /// </summary>
    protected virtual (int Star, int Count) GetStarAndCount(string tab, JsonTree table) =>
        tab == LevelTab ? (0, MaxLevelWithoutStars) : (StarsAt(build_lv), StarsAt(table.Count));

    /// <summary>Empties the current page's list and returns it.</summary>
    protected virtual XList GetListByPage()
    {
        var list = xWidget<XList>("list");
        list.Clear();
        return list;
    }

    /// <summary>
    /// Returns the table row of the level that a row of a tab stands for, or null if the building type doesn't have
    /// that level.
    /// </summary>
    protected JsonTree? GetLevelRow(string tab, int rowNumber) =>
        Levels.GetSubJsonTree(
            NumberFormat.ToInvariant(tab == StarTab ? MaxLevelWithoutStars + LevelsPerStar * rowNumber : rowNumber));

    /// <summary>
    /// Whether a column is shown. Columns without text at any level are hidden, unless the screen fills them itself.
    /// </summary>
    private bool IsFilled(LevelTableColumn column) =>
        column.Format == LevelTableFormat.Custom
        || Levels.Values.OfType<JsonTree>().Any(level => column.GetText(level).Length > 0);

    /// <param name="firstTitle">The text key of the first column's title.</param>
    protected void ShowTitles(string firstTitle) => FillCells(
        xSubObject("EffectShow").GetSubObjects().ElementAt(Page - 1), "heading", Localization.Get(firstTitle),
        VisibleColumns,
        column => Localization.Get(column.Title));

    /// <summary>Fills a row that doesn't stand for a level. All columns after the first show the same value.</summary>
    protected void FillRow(Widget row, string first, string value) =>
        FillRow(row, first, VisibleColumns, _ => value, false);

    private void FillRow(Widget row, string first, List<LevelTableColumn> visibleColumns,
        Func<LevelTableColumn, string> getText, bool isCurrent)
    {
        if (isCurrent)
            row.Object.GetComponent<Sprite>().SetSpriteName(CurrentRowSprite);
        FillCells(row.Object.Need("cells"), isCurrent ? "marked" : "cell", first, visibleColumns, getText);
    }

    private void FillCells(SceneObject row, string template, string firstText, List<LevelTableColumn> visibleColumns,
        Func<LevelTableColumn, string> getText)
    {
        row.DestroyAllChildren();
        Add(LevelTab, firstText, 4);
        foreach (var column in visibleColumns)
            Add(column.Label, getText(column), column.WidthShare);

        void Add(string name, string text, int widthShare)
        {
            var cell = xSubObject(template).Clone(row);
            cell.Name = name;
            cell.SetActive(true);
            var label = cell.Need<Label>();
            label.Text = text.Length > 0 ? text : EmptyCellText;
            label.Grow = widthShare;
        }
    }
}
