namespace Movra.Game;

/// <summary>The troops that hold another alliance's building.</summary>
public class UIUnionBuildGarrison : SiteTroopsScreen
{
    public const string Screen = "UnionBuildGarrisonUI";

    /// <param name="data">The record of its cell.</param>
    public static void Show(MAP_TP type, JsonTree? data, JsonTree? mapDetail) => OpenFor(Screen, type, data, mapDetail);

    [Callable]
    public void UpdateUI(JsonTree? info) => Take(info);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("Tips", () => SiteCondition.ShowRules(m_type));
        OnTap("SupportBtn", SendTroops);
        OnTap("DissolveRallyBtn", Dissolve);
        OnTap("ChangeDefenseTeamBtn", ChangeDefence);
        OnTap("SupplyBtn", SupplyTroops);
    }

    protected override void Draw()
    {
        xWidget<XSiteBanner>("banner").Show(m_union_building_id);
        Put("TargetName",
            Tagged(Args.GetString("mapDetail.createGSName"),
                ZubUnionController.GetUnionBuildingName(m_union_building_id)));
        base.Draw();
    }

    protected override void DrawView()
    {
        var publisher = m_buildInfo!.GetSubJsonTree("publisher") ?? JsonTree.Empty;
        Reveal("PublisherIcon", HasPublisher);
        DrawFace(Object, "PublisherIcon", publisher.GetString("head"));
        Put("PublisherName",
            HasPublisher ? Tagged(publisher.GetString("gName"), publisher.GetString("name")) : Text("site_nobody"));
        Put("RallyLimitValue", Figures.Of(currentSum, publisher.GetInt("total")));
        Reveal("SupportBtn", !isPublisher && joinMarchInfo is null);
        Reveal("DissolveRallyBtn", isPublisher);
        Reveal("ChangeDefenseTeamBtn", HasPublisher && !isPublisher);
        Reveal("SupplyBtn", CanSupply);
        XRallyInfoPanel.Fill(List("list"), Members,
            (row, member) => row.Show(member, RowOf(member, "rally_function_45")));
    }
}
