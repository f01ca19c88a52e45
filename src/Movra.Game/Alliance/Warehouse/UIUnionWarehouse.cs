/*
 * Shows the stock, capacity and yield of each resource, and a log of what was spent. Show requests
 * the data before it opens the screen, so OnShow can draw at once from the event's parameters.
 * After that, polling and member changes go through Reload, which requests the data again and
 * passes it to Draw. Draw fills both lists, and Describe words each log entry by its type.
 */
namespace Movra.Game;

/// <summary>Shows the alliance's resources, and what its members have spent them on.</summary>
public class UIUnionWarehouse : XUnionUI
{
    private const string Score = "Score";
    private const int FlagMapType = 8;

    protected override bool IsForMembers => true;

    public static void Show() =>
        ZubUnionController.ReqUnionWarehouseView(static reply => UIMgr.instance.ShowUI("UnionWarehouseUI", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Draw(e.ps);
        Poll(Reload);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("DetailBtn", static () => ShowRules("desc_warehouse_clan"));
        ReloadOnMemberChange(Reload);
    }

    private void Reload() => ZubUnionController.ReqUnionWarehouseView(WhileOpen(Draw));

    /// <summary>
    /// Goes from the resource's name to its item id and then to the item's row, so that the stock
    /// list and the costs in the log take their icons from the same place.
    /// </summary>
    private static JsonTree GetResourceItem(string resource) =>
        UnionTexts.GetItemRow(WorldController.GetUnionResId(resource));

    /// <summary>
    /// The meaning of "id" depends on the type: it completes a technology's text key for studies
    /// and selects a row of "union_build" for buildings, while item purchases don't use it. A type
    /// without a case gives an empty text.
    /// </summary>
    private static string Describe(JsonTree expense)
    {
        var userName = UnionTexts.Escaped(expense, "userName");
        var id = expense.GetString("id");
        switch ((GroupWarehouseUseType)expense.GetInt("type"))
        {
            case GroupWarehouseUseType.GROUP_RES_USE_TP_STUDY:
                return UnionTexts.Format("msg_recherche_tech", userName, Text("technology_name_" + id));
            case GroupWarehouseUseType.GROUP_RES_USE_TP_BUILD:
                var building = ConfigManager.GetConfig("union_build", id) ?? JsonTree.Empty;
                // The cost decides the name as well as the map type. A building of map type 8 that
                // used 50 U_CRYSTAL is called an expedition flag, while one that used none keeps
                // the name from its own row.
                var isOutpost = building.GetInt("map_type") == FlagMapType && expense.GetInt("useList.U_CRYSTAL") > 0;
                var name = isOutpost ? "flag_expedition" : building.GetString("id_key");
                return UnionTexts.Format("clanBuild_tips_14", userName, Text(name));
            case GroupWarehouseUseType.USE_ITEM_FIX_BUILD:
                // Names only the first item bought, even if the list has more. An empty list still
                // gives the sentence, with the item and the count left blank.
                return JsonTree.ToID_CountArray(expense.GetSubJsonTree("buyList", JsonTree.Empty)) is [var bought, ..]
                    ? UnionTexts.Format("msg_buy_objet", userName,
                        Text(UnionTexts.GetItemRow(bought.id).GetString("name")),
                        bought.count)
                    : UnionTexts.Format("msg_buy_objet", userName, "", "");
            default:
                return "";
        }
    }

    private void Draw(JsonTree data)
    {
        xWidget<XList>("UnionResList").Refill([.. data.SubTree("warehouseView").SubTrees()], (line, stock) =>
        {
            var item = GetResourceItem(stock.Key);
            var speed = stock.Row.GetFloat("speed");
            var stored = LocalizationMgr.FormatNumberByResource(stock.Row.GetInt("curCap"));
            var capacity = LocalizationMgr.FormatNumberByResource(stock.Row.GetInt("cap"));
            line.SetSprite("Icon", item.GetString("iconName"));
            line.SetText("Name", Text(item.GetString("name")));
            // Score is shown without a capacity or a yield: a stock of 500 appears as the amount
            // alone, where another resource would show amount/capacity.
            line.SetText("Capacity", stock.Key == Score ? stored : $"{stored}/{capacity}");
            line.SetText("Yield", stock.Key == Score ? "--" : ZubUnionController.GetYieldSpeed(speed));
        });
        // Puts the latest expense first.
        var log =
            data.GetSubJsonTreeList("warehouseLog").OrderByDescending(static expense => expense.GetInt("useTime"));
        xWidget<XList>("UsingDetailList").Refill([.. log], DrawExpense);
    }

    private void DrawExpense(SceneObject line, JsonTree expense)
    {
        DrawPortrait(line, "HeadIcon", expense.GetString("head"));
        line.GetWidget<XAge>("Time").SetTime(expense.GetInt("useTime"));
        line.SetText("Des", Describe(expense));
        line.GetWidget<XList>("List")
            .Refill(JsonTree.ToID_CountArray(expense.SubTree("useList")), static (cell, spent) =>
        {
            cell.GetComponentInChildren<Sprite>().SetSpriteName(GetResourceItem(spent.id).GetString("iconName"));
            cell.SetText("Label", spent.count);
        });
    }
}
