/*
 * Guides the placing of an alliance building up to the order to build. Show first asks the server
 * for the alliance's stock and opens the screen with the reply in its arguments; Draw then fills
 * in the texts and costs, hides the main screen and has the map mark the site. Position events
 * keep building_pos current, and Build reads it for its checks before it hands over to
 * TryBuilding.
 */
namespace Movra.Game;

/// <summary>The bar below the map while an alliance's building is being placed.</summary>
public class UITerritoryBuilding : WorldScreen
{
    private const string Screen = "TerritoryBuildingUI";

    private Vector2 building_pos;

    public UITerritoryBuilding() => (uiType, modal, m_clickThrough) = (UI_TYPE.TOP, default, true);

    private string buildId => Args.GetString("buildId");

    private MAP_TP mapTp => (MAP_TP)ConfigManager.Table("union_build").GetInt(buildId + ".map_type");

    private (string Short, string Rule)? Descriptions => mapTp switch
    {
        MAP_TP.RES => ("desc_resource_centre02", "desc_resource_centre01"),
        MAP_TP.GUILD_FLAG => (GlobalManager.SELF_IN_ANCIENT ? "desc_flag_ancient" : "desc_flag_clan3",
            "desc_flag_clan1"),
        MAP_TP.GUILD_BASE => ("desc_forteresse_clan2", "desc_forteresse_clan1"),
        _ => null,
    };

    /// <summary>
    /// Compares each cost of at least 1 with the stock in resData. A cost of 500 with 300 in stock
    /// gives a Missing of 200, with 800 it gives -300, so only a positive value means a lack. The
    /// stock lists POINT_U as "Score".
    /// </summary>
    private IEnumerable<(string Code, int Amount, long Missing)> Costs =>
        from cost in new[] { Union.getUnionBuildingRes(buildId) ?? JsonTree.Empty }
        from code in cost.Keys
        where cost.GetInt(code) >= 1
        select (code, cost.GetInt(code),
            cost.GetInt(code) - Args.GetInt64("resData." + (code == "POINT_U" ? "Score" : code)));

    public static void Show(string buildId, int x, int y) =>
        WorldController.REQ_Union_Res(stock => Open(Screen, "buildId", buildId, "x", x, "y", y, "resData", stock));

    public static void CloseView() => UIMgr.instance.CloseUI(Screen);

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        // ShowMainScreen sends its event through Player, so without a player there is nothing to
        // restore.
        if (!HasPlayer)
            return;
        ShowMainScreen(true);
        UIMgr.instance.OnEvent(UIWorldMap.Screen, "ScaleTo", 1f);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Player.GetEventController().SetEventListener(
            CommonEventName.UpdateUnionBuildingPos, this, e => building_pos = (Vector2)e.ps.GetObject("pos")!);
        OnTap("btn_help", () => SetActive("RuleUI", !xSubObject("RuleUI").ActiveSelf));
        OnTap("btn_build", Build);
    }

    protected override void Draw()
    {
        building_pos = new Vector2(Args.GetInt("x"), Args.GetInt("y"));
        SetActive("RuleUI", false);
        SetText("BuildingName", ZubUnionController.GetUnionBuildingName(buildId));
        SetText("label_des", Descriptions is { } textKeys ? Text(textKeys.Short) : "");
        SetText("RuleUI", Descriptions is { } ruleKeys ? Text(ruleKeys.Rule) : "");
        ShowMainScreen(false);
        var row = ConfigManager.Row("union_build", buildId);
        UIMgr.instance.OnEvent(UIWorldMap.Screen, nameof(UIWorldMap.ShowBuildRect), JsonTree.Create(
            "x", Args.GetInt("x"), "y", Args.GetInt("y"), "type", row.GetInt("map_type"), "id", row.GetInt("p_type")));
        List("ResourceList").Fill(Costs, static (row, cost) =>
        {
            row.GetWidget<Sprite>("icon")
                .SetSpriteName(ConfigManager.Table("item").GetString(cost.Code + ".iconName", cost.Code));
            row.SetText("value", $"{(cost.Missing <= 0 ? "[FFFFFF]" : "[EF7865]")}{cost.Amount:N0}");
        });
    }

    /// <summary>
    /// All fields share one value, so bringing the main screen back also sets "close_build_rect".
    /// </summary>
    private static void ShowMainScreen(bool shown) => Player.FireEvent(
        CommonEventName.UpdateMainUIViewState,
        JsonTree.Create("left", shown, "right", shown, "top", shown, "bottom", shown, "close_build_rect", shown));

    private void Build()
    {
        var (x, y) = ((int)building_pos.X, (int)building_pos.Y);
        // Only a GUILD_BASE in the ancient realm needs a GUIDE_RES cell in its area, and only
        // while the alliance has no such building in that kingdom. If the list of buildings is
        // null, the comparison with false fails and no such cell is needed.
        var requiresMine = mapTp == MAP_TP.GUILD_BASE && GlobalManager.SELF_IN_ANCIENT
            && Union.GetUnionBuildingByType(mapTp)
                ?.Exists(fort => fort.GetInt("k") == World.GetAncientKingdomId()) == false;
        // If nothing is lacking, this is the default tuple with a null Code. The message below is
        // built even then, hence its fallback to "".
        var missingCost = Costs.FirstOrDefault(static cost => cost.Missing > 0);
        if (Check(!requiresMine || World.CheckGridRegionContainUnionRes(x, y, buildId), "msg_fortress_mine")
            && Check(missingCost.Code is null,
                Text("word_resourceClan_lack", ItemTable.ItemName(missingCost.Code ?? ""),
                    NumberFormat.Grouped(missingCost.Missing)))
                    && x >= 0 && y >= 0)
            World.TryBuilding(x, y, buildId);
    }
}
