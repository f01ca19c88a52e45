/*
 * Fills a node for each technology of one category, then restores the selection and has LineList
 * draw the connections. A tap on a node selects it and opens its details. OnShow runs after the
 * base class and moves the view to the guided technology, which it finds by the node name that
 * Draw assigned. The category's rows come from the arguments, with the technology table as a
 * fallback.
 */
namespace Movra.Game;

/// <summary>Shows a category of research as a tree of technologies.</summary>
public partial class UITechnologyTech : UIBaseInstituteTech
{
    /// <summary>
    /// Id of the selected node, empty for none. It outlives a redraw, so Draw can mark the node
    /// again after refilling the list.
    /// </summary>
    private string selectTech = "";

    private int techType => Args.GetInt("techType");

    private XList Nodes => xWidget<XList>("list");

    /// <param name="technologies">The category's technologies.</param>
    /// <param name="techId">Technology to scroll to and point at; empty for none.</param>
    public static void Show(int techType, string titleName, JsonTree technologies, string slotId, string techId) =>
        UIMgr.instance.ShowUI(
            "TechnologyTechUI",
            JsonTree.Create("techType", techType, "titleName", titleName, "data", technologies, "build_idu", slotId,
                "techId", techId));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var scrollView = xWidget<ScrollView>("Panel");
        scrollView.ScrollSmooth(0, 0, instant: true);
        // An id without a node in this tree is ignored, and the view stays at the start position
        // set above.
        if (m_arrowSelectId.Length > 0 && Nodes.Object.FindSubObject(m_arrowSelectId) is { } node)
        {
            scrollView.SetSceneObjectOnView(node, instant: true);
            XLordTechItem.Select(Nodes, selectTech = m_arrowSelectId);
            ArrowManager.ShowArrowAtObj(node, ArrowDirection.BUTTOM, "", 0, null);
        }
        m_arrowSelectId = "";
    }

    protected override void OnStart()
    {
        base.OnStart();
        // The base class redraws for the building list only; the nodes and lines also depend on
        // the researched levels.
        RedrawOn(Draw, TechRules.LevelsPath);
    }

    protected override void UpdateTitle() => SetText("title", Text(Args.GetString("titleName")));

    protected override void Draw()
    {
        base.Draw();
        var technologies = Args.GetSubJsonTree("data") ?? TechRules.Table.Level(techType) ?? JsonTree.Empty;
        // Nodes and lines must use the same column count, or the lines would miss the nodes.
        var columns = XLordTechItem.GetMaxColunm(technologies);
        Nodes.Fill(technologies.SubTrees(), (node, tech) =>
        {
            var isInResearch = ResearchSecondsLeft > 0 && m_upgrading_tech_id == tech.Key;
            // OnShow looks up the guided node by this name, so it has to stay the technology's id.
            node.Name = tech.Key;
            node.Need<XLordTechItem>().SetInfo(tech.Key, tech.Row, City, City.techView, columns);
            node.SetActive("CountDown", isInResearch);
            if (isInResearch)
                node.GetWidget<XCountdown>("time").StartCountdown(ResearchSecondsLeft, Draw);
            node.SetListener(() =>
            {
                XLordTechItem.Select(Nodes, selectTech = tech.Key);
                UITechnologyTechItem.Show(techType, tech.Key, tech.Row, m_build_idu);
            });
        });
        XLordTechItem.Select(Nodes, selectTech);
        LineList(technologies, xWidget<XList>("lineList"), City.techView, xWidget<XList>("pointList"), columns);
    }
}
