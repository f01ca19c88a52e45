/*
 * Draws the tree or the skill list of the selected tab from the configuration table and from
 * Union.groupTech, which holds the server's data. Selecting a tab runs OnToggle, which turns back
 * from a locked tab or else stores the type and redraws. Changes of "groupTech" redraw without
 * moving the scroll position, while the first reply after opening leads to the recommended
 * technology, if there is one. Tapping a cell opens the operation screen, which calls back into
 * this one through UIMgr.
 */
namespace Movra.Game;

/// <summary>Shows the alliance's technologies as three trees, and its skills.</summary>
public partial class UIStrongestUnionTech : XUnionUI
{
    public const string Screen = "StrongestUnionTechUI";

    /// <summary>
    /// The name of the last tab that was really opened. It stays null until then, and UpdateUI
    /// draws nothing while it is null.
    /// </summary>
    private string? techType;
    private string selectTech = "";
    private string m_arrowSelectId = "";

    public enum TECH_TYPE
    {
        War = 1,
        Development = 2,
        Territory = 3,
        Skill = 5,
    }

    protected override bool IsForMembers => true;

    private static JsonTree serverInfo => Union.groupTech;

    private bool ShowsSkills => techType == UnionTechUtil.SkillType;

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Tabs");

    public static void Show() => Open(Screen);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        foreach (var tab in Tabs.Object.Children)
            tab.GetComponent<Widget>().SetGrey(IsLocked(tab.Name));
        // No event is fired because the callback draws the screen itself; the listener for
        // "groupTech" would draw it a second time.
        Union.ReqTechView(_ =>
        {
            if (this == null)
                return;
            if (serverInfo.GetString("re_tech_id") is { Length: > 0 } recommended)
                PointAt(recommended, Union.IsRecommended(recommended, asSkill: true));
            else
                UpdateUI(true);
        }, fireEvent: false);
    }

    /// <summary>Opens the tab of a technology and points an arrow at the technology.</summary>
    [Callable]
    public void GotoCell(string techid) => PointAt(techid, asSkill: false);

    /// <summary>
    /// The operation screen calls this after a donation, to refresh the two amounts without
    /// rebuilding the tree.
    /// </summary>
    [Callable]
    public void UpdateRes()
    {
        SetText("res1", serverInfo.GetInt64("group_gold"));
        SetText("res2", serverInfo.GetInt64("group_score"));
    }

    [Callable]
    public void UpdateUI(bool resetPos)
    {
        if (serverInfo.IsEmpty || techType is null)
            return;
        UpdateRes();
        DrawCountdown();
        var techs = ShowsSkills
            ? UnionTechUtil.GetSkillList()
            : ConfigManager.GetConfig("union_technology", techType) ?? JsonTree.Empty;
        var (cells, scroll) = (xWidget<XList>(ShowsSkills ? "skill_list" : "list"), xWidget<ScrollView>("Panel"));
        // Skills and trees use separate lists, so the list of the other kind has to be emptied
        // when the tab changes.
        xWidget<XList>(ShowsSkills ? "list" : "skill_list").Clear();
        var columns = XLordTechItem.GetMaxColunm(techs);
        DrawLines(ShowsSkills ? JsonTree.Empty : techs, columns);
        cells.Refill([.. techs.SubTrees()], (cell, tech) => DrawCell(cell, tech.Key, tech.Row, columns));
        // DrawCell has named each cell after its technology, which is how the target is found. A
        // target takes precedence over resetPos. Both ids are cleared below, so the arrow and the
        // highlight are set by one draw only.
        if (cells.FirstOrDefault(cell => cell.Object.Name == m_arrowSelectId)?.Object is { } target)
        {
            scroll.ResetPosition();
            scroll.Show(target, instant: true);
            ArrowManager.ShowArrowAtObj(target, ArrowDirection.BUTTOM, "", 0, null);
        }
        else if (resetPos)
        {
            scroll.ResetPosition();
        }
        (m_arrowSelectId, selectTech) = ("", "");
    }

    protected override void OnStart()
    {
        base.OnStart();
        SortTabs();
        // Needs the sorted tabs and the listener: if the territory tab is still locked, the first
        // child is the tab that opens earliest, and selecting it must run OnToggle.
        Tabs.SetListener(OnToggle).SetTab(IsLocked("3") ? Tabs.Object.Children[0].Name : "3");
        OnTap("res1", static () => UITip.ShowZubItemTip("GROUP_GOLD", false));
        OnTap("res2", static () => UITip.ShowZubItemTip("POINT_U", false));
        OnTap("DetailBtn", static () => ShowRules("fonction_preset_war1"));
        RedrawOn(() => UpdateUI(false), "groupTech");
        ReloadOnMemberChange(static () => Union.ReqTechView(null, fireEvent: true));
    }

    private void PointAt(string techid, bool asSkill)
    {
        m_arrowSelectId = techid;
        Tabs.SetTab(asSkill ? UnionTechUtil.SkillType : UnionTechUtil.GetTypeById(techid));
    }

    private void OnToggle()
    {
        var tab = Tabs.currentTab!.Object;
        if (IsLocked(tab.Name))
        {
            ShowOpeningDay(tab.Name);
            // The toggle has already moved to the locked tab, so it is put back without an event,
            // which would redraw the unchanged page.
            if (techType is not null)
                Tabs.SetTab(techType, isFireEvent: false);
            return;
        }
        techType = tab.Name;
        SetText("title", tab.NeedInChildren<Label>().Text);
        SetActive("DetailBtn", ShowsSkills);
        UpdateUI(true);
    }

    private void DrawCountdown()
    {
        var bar = xWidget<ProgressBar>("count_down");
        var id = serverInfo.GetString(ShowsSkills ? "skill_id" : "up_tech_id");
        var end = serverInfo.GetInt(ShowsSkills ? "skill_end_time" : "up_tech_time");
        // The row supplies the full duration for the bar. For a skill it is the row of the level
        // the server reports in "skill_lv"; for research it is the row of the current level, which
        // describes the upgrade to the next.
        var row = UnionTechUtil.GetTechItem(id, ShowsSkills ? serverInfo.GetInt("skill_lv") : Union.GetTechLvById(id));
        bar.Object.SetActive(end > Now);
        if (end > Now)
            bar.RunUntil(end, row?.GetInt(ShowsSkills ? "buff_time" : "need_time") ?? 0, !ShowsSkills,
                () => UpdateUI(false));
    }

    private void DrawCell(SceneObject cell, string id, JsonTree levels, int columns)
    {
        cell.Name = id;
        cell.SetActive("icon_recommend", Union.IsRecommended(id, ShowsSkills));
        cell.SetActive("Select", id == selectTech || id == m_arrowSelectId);
        cell.Need<XUnionTechTreeCell>().SetInfo(id, levels, Union.GetTechLvById(id), columns);
        cell.SetListener(() =>
        {
            // Remembered so that the next redraw highlights this cell.
            selectTech = id;
            UIStrongestUnionTechOperation.Show(techType!, id);
        });
    }

    /// <summary>
    /// Draws the lines between the technologies. A line is already lit while the required level is being researched.
    /// </summary>
    private void DrawLines(JsonTree tree, int columns)
    {
        var levels = new JsonTree();
        foreach (var (id, tech) in serverInfo.GetSubJsonTree("tech_list").SubTrees())
            levels[id] = tech.GetInt("lv");
        UITechnologyTech.LineList(tree, xWidget<XList>("lineList"), levels, xWidget<XList>("pointList"), columns);
    }
}
