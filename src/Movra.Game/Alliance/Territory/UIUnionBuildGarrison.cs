namespace Movra.Game;

/// <summary>Shows the troops in a building that the player's alliance has captured.</summary>
public class UIUnionBuildGarrison : SiteTroopsScreen
{
    public const string Screen = "UnionBuildGarrisonUI";

    /// <param name="data">The record of the building's map cell.</param>
    public static void Show(MAP_TP type, JsonTree? data, JsonTree? mapDetail) => OpenFor(Screen, type, data, mapDetail);

    [Callable]
    public void UpdateUI(JsonTree? info) => ShowBuilding(info);

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("Tips", () => SiteRecord.ShowRules(m_type));
        OnTap("SupportBtn", SendTroops);
        OnTap("DissolveRallyBtn", DismissTroops);
        OnTap("ChangeDefenseTeamBtn", ChangeDefence);
        OnTap("SupplyBtn", SupplyTroops);
    }

    protected override void Draw()
    {
        xWidget<XSiteBanner>("banner").Show(m_union_building_id);
        SetText("TargetName",
            WithAllianceTag(Args.GetString("mapDetail.createGSName"),
                ZubUnionController.GetUnionBuildingName(m_union_building_id)));
        base.Draw();
    }

    protected override void DrawView()
    {
        var publisher = m_buildInfo!.GetSubJsonTree("publisher") ?? JsonTree.Empty;
        SetActive("PublisherIcon", HasPublisher);
        DrawPortrait(Object, "PublisherIcon", publisher.GetString("head"));
        SetText("PublisherName",
            HasPublisher
            ? WithAllianceTag(publisher.GetString("gName"), publisher.GetString("name")) : Text("site_nobody"));
        SetText("RallyLimitValue", NumberFormat.Fraction(currentSum, publisher.GetInt("total")));
        SetActive("SupportBtn", !isPublisher && joinMarchInfo is null);
        SetActive("DissolveRallyBtn", isPublisher);
        SetActive("ChangeDefenseTeamBtn", HasPublisher && !isPublisher);
        SetActive("SupplyBtn", CanSupply);
        XRallyInfoPanel.Fill(List("list"), Members,
            (row, member) => row.Show(member, CreateRowOptions(member, "rally_function_45")));
    }
}
