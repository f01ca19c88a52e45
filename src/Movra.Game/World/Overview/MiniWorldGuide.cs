/*
 * Plays a tour in which each step changes the text, greys out islands and enlarges certain
 * markers. OnStart creates the islands, markers and zones and remembers them in m_islands and
 * m_markers; Draw begins at step 0. Steps 0 to 6 go through Highlight, which resets what the step
 * before had changed and records the number in m_step. Advance relies on that number to find the
 * next step.
 */
namespace Movra.Game;

/// <summary>
/// Explains the overview step by step. A tutorial can call the steps in any order; without a tutorial, each tap leads
/// to the next step.
/// </summary>
public sealed class MiniWorldGuide : OverviewScreen
{
    /// <summary>
    /// The steps split the islands at this number: 1 to 8, 9 itself, and 10 to 13.
    /// </summary>
    private const int HeartlandIsland = 9, LastIsland = 13;

    /// <summary>
    /// Kind is null for a mine site and set for a wonder; the steps' selections depend on this.
    /// </summary>
    private readonly List<(Widget Icon, int Island, WonderType? Kind)> m_markers = [];
    private readonly List<Picture> m_islands = [];
    private int m_step;

    public static void Show() => UIMgr.instance.ShowUI("MiniWorldGuideUI");

    [Callable]
    public void GuideSteps1() =>
        Highlight(1, HeartlandIsland, HeartlandIsland, (island, kind) => kind is null && island == HeartlandIsland);

    [Callable]
    public void GuideSteps2() => Highlight(2, HeartlandIsland, HeartlandIsland, (_, kind) => kind == WonderType.Mid);

    [Callable]
    public void GuideSteps3()
    {
        // Highlight hides both frames, so the right one can be shown only afterwards.
        Highlight(3, HeartlandIsland, HeartlandIsland);
        SetActive(GlobalManager.MAP_ID == 1 ? "rect_1" : "rect_2", true);
    }

    [Callable]
    public void GuideSteps4() => Highlight(4, HeartlandIsland + 1, LastIsland, (_, kind) => kind == WonderType.Temple);

    [Callable]
    public void GuideSteps5() => Highlight(5, 1, HeartlandIsland - 1, (_, kind) => kind == WonderType.Small);

    [Callable]
    public void GuideSteps6()
    {
        // The range from 0 to the last island greys out nothing, including markers whose island id
        // is 0.
        Highlight(6, 0, LastIsland);
        SetActive("resourceLocation", true);
    }

    [Callable]
    public void GuideSteps7() => CloseUI();

    protected override void OnStart()
    {
        base.OnStart();
        ShowLand(mapCollider);
        // Islands are added in ascending order, because Highlight takes index + 1 as the island's
        // number.
        for (var island = 1; island <= LastIsland; island++)
        {
            m_islands.Add(AddMarker("island_item", "islands", StringPool.Get(island), (0, 0)).Need<Picture>());
            ShowLand(m_islands[^1], island);
        }
        foreach (var (id, row) in Wonders.Rows())
            AddBuilding("wonderSp", id, row, row.GetString("pic_key"), 0.13f, (WonderType)row.GetInt("type"));
        // The size grows with the level: level 1 gives 0.3 and level 3 gives 0.5.
        foreach (var (id, row) in MineSites.Rows())
            AddBuilding("resSp", id, row, "icon_lianmengziyuankuang", 0.2f + 0.1f * row.GetInt("lv"), null);
        DrawResourceZones();
        OnTap("ui", Advance);
    }

    protected override void Draw()
    {
        Highlight(0, 0, LastIsland);
        GlobalManager.instance.guideMgr.TriggerGuide("EnterView", "MiniWorldGuide");
    }

    private void AddBuilding(string layer, string id, JsonTree row, string image, float scale, WonderType? kind)
    {
        var cell = CellOf(row);
        m_markers.Add((AddBuildingMarker(layer, id, cell, image, scale).GetWidget<Sprite>("build"),
            MapMgr.instance.GetIslandId(cell.X, cell.Y), kind));
    }

    private void Advance()
    {
        var oldStep = m_step;
        GlobalManager.instance.guideMgr.TriggerGuide("ClickObj", "MiniWorldGuide");
        // If the trigger made a tutorial run another step, m_step has changed and the tap is used
        // up. Otherwise index m_step holds the following step: 0 runs GuideSteps1 and 6 runs
        // GuideSteps7. The index stays in range because GuideSteps7 closes the screen without
        // raising m_step.
        if (m_step == oldStep)
            ((Action[])[GuideSteps1, GuideSteps2, GuideSteps3, GuideSteps4, GuideSteps5, GuideSteps6,
                GuideSteps7])[m_step]();
    }

    /// <summary>
    /// Greys out all islands except a range, and enlarges the markers that <paramref name="isEnlarged"/> selects.
    /// </summary>
    private void Highlight(int step, int first, int last, Func<int, WonderType?, bool>? isEnlarged = null)
    {
        m_step = step;
        SetText("words", Text($"overview_tour_{step}"));
        foreach (var name in (string[])["rect_1", "rect_2", "resourceLocation"])
            SetActive(name, false);
        foreach (var (index, picture) in m_islands.Index())
        {
            // These pictures are grey covers over the coloured land of mapCollider, so an island
            // is greyed out by showing its cover.
            picture.Grey = true;
            picture.Object.SetActive(IsGrey(index + 1));
        }
        foreach (var (icon, island, kind) in m_markers)
        {
            icon.Grey = IsGrey(island);
            // The parent is scaled because the icon's own scale already holds its size from
            // AddBuildingMarker. Markers that aren't selected return to normal size, which undoes
            // the step before.
            ScaleTween.Begin(icon.Object.Parent!, 0.3f,
                isEnlarged?.Invoke(island, kind) == true ? new Vector3(1.5f, 1.5f, 1) : Vector3.One);
        }

        bool IsGrey(int island) => island < first || island > last;
    }
}
