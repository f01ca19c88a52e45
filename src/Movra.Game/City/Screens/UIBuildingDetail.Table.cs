using static Movra.Game.BuildingScreens;

namespace Movra.Game;

// The table. Its titles and cells are made from the columns that the screen names.
public abstract partial class UIBuildingDetail
{
    private const string Marked = "bg_hengdi";
    private const string Nothing = "–";

    /// <summary>Counted from 1.</summary>
    protected virtual int Page => 1;

    /// <summary>The last page that has a column to show.</summary>
    protected int LastPage => Math.Max(1, columns.Where(IsFilled).Max(static column => column.Page));

    private List<DetailColumn> Columns => [.. columns.Where(column => column.Page == Page && IsFilled(column))];

    /// <summary>Names the columns of the page.</summary>
    protected virtual void UpdateTitle(string type) => ShowTitles(type == LevelTab ? "word_grade" : "Maincity_349");

    /// <summary>
    /// Fills the page with a row for each level, or for each star that the building has and the next one.
    /// </summary>
    protected virtual void UpdateList(string type)
    {
        var list = GetListByPage();
        var levels = Levels;
        var shown = Columns;
        var (star, count) = GetStarAndCount(type, levels);
        var city = GlobalManager.main_actor!.GetZubCityController();
        for (var number = 1; number <= count; number++)
        {
            if (RowOf(type, number) is not { } level)
                continue;
            var row = list.AddElement(false)!;
            if (city.CheckStarEffectShow(type, number, star, row))
                FillRow(row, NumberFormat.Key(number), shown, column => column.Read(level),
                    number == (type == StarTab ? star : build_lv));
        }
    }

    /// <summary>The building's stars and how many rows a tab has.</summary>
    protected virtual (int Star, int Count) GetStarAndCount(string type, JsonTree table) =>
        type == LevelTab ? (0, LastPlainLevel) : (StarsAt(build_lv), StarsAt(table.Count));

    /// <summary>The page's list, emptied.</summary>
    protected virtual XList GetListByPage()
    {
        var list = xWidget<XList>("list");
        list.Clear();
        return list;
    }

    /// <summary>The level that a row of a tab tells of; null when the type lacks it.</summary>
    protected JsonTree? RowOf(string type, int number) =>
        Levels.GetSubJsonTree(NumberFormat.Key(type == StarTab ? LastPlainLevel + LevelsPerStar * number : number));

    /// <summary>Columns that are empty at every level aren't shown.</summary>
    private bool IsFilled(DetailColumn column) =>
        column.Format == DetailFormat.Own
        || Levels.Values.OfType<JsonTree>().Any(level => column.Read(level).Length > 0);

    /// <param name="first">The key of the first column's title.</param>
    protected void ShowTitles(string first) => FillCells(
        xSubObject("EffectShow").GetSubObjects().ElementAt(Page - 1), "heading", Localization.Get(first), Columns,
        column => Localization.Get(column.Title));

    /// <summary>Fills a row of a page that doesn't tell of levels.</summary>
    protected void FillRow(Widget row, string first, string value) => FillRow(row, first, Columns, _ => value, false);

    private void FillRow(Widget row, string first, List<DetailColumn> shown, Func<DetailColumn, string> read,
        bool isCurrent)
    {
        if (isCurrent)
            row.Object.GetComponent<Sprite>().SetSpriteName(Marked);
        FillCells(row.Object.Need("cells"), isCurrent ? "marked" : "cell", first, shown, read);
    }

    private void FillCells(SceneObject row, string look, string first, List<DetailColumn> shown,
        Func<DetailColumn, string> read)
    {
        row.DestroyAllChildren();
        Add(LevelTab, first, 4);
        foreach (var column in shown)
            Add(column.Label, read(column), column.Share);

        void Add(string name, string text, int share)
        {
            var cell = xSubObject(look).Clone(row);
            cell.Name = name;
            cell.SetActive(true);
            var label = cell.Need<Label>();
            label.Text = text.Length > 0 ? text : Nothing;
            label.Grow = share;
        }
    }
}
