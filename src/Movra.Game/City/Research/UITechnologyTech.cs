namespace Movra.Game;

/// <summary>Shows one category of research as a tree.</summary>
public partial class UITechnologyTech : UIBaseInstituteTech
{
    private string selectTech = "";

    private int techType => Args.GetInt("techType");

    private XList Nodes => xWidget<XList>("list");

    /// <param name="data">The category's technologies.</param>
    /// <param name="techId">Technology to scroll to and point at; empty for none.</param>
    public static void Show(int techType, string titleName, JsonTree data, string build_idu, string techId) =>
        UIMgr.instance.ShowUI(
            "TechnologyTechUI",
            JsonTree.Create("techType", techType, "titleName", titleName, "data", data, "build_idu", build_idu,
                "techId", techId));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var view = xWidget<ScrollView>("Panel");
        view.ScrollSmooth(0, 0, instant: true);
        if (m_arrowSelectId.Length > 0 && Nodes.Object.FindSubObject(m_arrowSelectId) is { } node)
        {
            view.SetSceneObjectOnView(node, instant: true);
            XLordTechItem.Select(Nodes, selectTech = m_arrowSelectId);
            ArrowManager.ShowArrowAtObj(node, ArrowDirection.BUTTOM, "", 0, null);
        }
        m_arrowSelectId = "";
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, TechRules.LevelsPath);
    }

    protected override void UpdateTitle() => SetText("title", Text(Args.GetString("titleName")));

    protected override void Draw()
    {
        base.Draw();
        var data = Args.GetSubJsonTree("data") ?? TechRules.Table.Level(techType) ?? JsonTree.Empty;
        var columns = XLordTechItem.GetMaxColunm(data);
        Nodes.Fill(data.SubTrees(), (node, tech) =>
        {
            var isStudied = StudySecondsLeft > 0 && m_upgrading_tech_id == tech.Key;
            node.Name = tech.Key;
            node.Need<XLordTechItem>().SetInfo(tech.Key, tech.Row, City, City.techView, columns);
            node.SetActive("CountDown", isStudied);
            if (isStudied)
                node.GetWidget<XCountdown>("time").StartCountdown(StudySecondsLeft, Draw);
            node.SetListener(() =>
            {
                XLordTechItem.Select(Nodes, selectTech = tech.Key);
                UITechnologyTechItem.Show(techType, tech.Key, tech.Row, m_build_idu);
            });
        });
        XLordTechItem.Select(Nodes, selectTech);
        LineList(data, xWidget<XList>("lineList"), City.techView, xWidget<XList>("pointList"), columns);
    }
}
