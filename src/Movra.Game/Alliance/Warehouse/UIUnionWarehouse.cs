namespace Movra.Game;

/// <summary>The alliance's resources, and who has spent them on what.</summary>
public class UIUnionWarehouse : XUnionUI
{
    private const string Score = "Score";
    private const string Growth = "UnionWarehouseGrowth";
    private const int FlagCell = 8;
    private const int Minute = 60, Hour = 3600;

    private JsonTree m_stocks = JsonTree.Empty;
    private int m_told;

    protected override bool IsForMembers => true;

    public static void Show() =>
        ZubUnionController.ReqUnionWarehouseView(static reply => UIMgr.instance.ShowUI("UnionWarehouseUI", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Draw(e.ps);
    }

    public override void OnClose(XEvent e)
    {
        TimerMgr.instance.RemoveTimer(Growth);
        base.OnClose(e);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("DetailBtn", static () => ShowRules("desc_warehouse_clan"));
        OnMemberNews(() => ZubUnionController.ReqUnionWarehouseView(Draw));
    }

    private static JsonTree ItemOf(string resource) => UnionTexts.Item(WorldController.GetUnionResId(resource));

    private static string Describe(JsonTree use)
    {
        var who = UnionTexts.Typed(use, "userName");
        var id = use.GetString("id");
        switch ((GroupWarehouseUseType)use.GetInt("type"))
        {
            case GroupWarehouseUseType.GROUP_RES_USE_TP_STUDY:
                return UnionTexts.Format("msg_recherche_tech", who, Text("technology_name_" + id));
            case GroupWarehouseUseType.GROUP_RES_USE_TP_BUILD:
                var building = ConfigManager.GetConfig("union_build", id) ?? JsonTree.Empty;
                var isOutpost = building.GetInt("map_type") == FlagCell && use.GetInt("useList.U_CRYSTAL") > 0;
                var name = isOutpost ? "flag_expedition" : building.GetString("id_key");
                return UnionTexts.Format("clanBuild_tips_14", who, Text(name));
            case GroupWarehouseUseType.USE_ITEM_FIX_BUILD:
                return JsonTree.ToID_CountArray(use.GetSubJsonTree("buyList", JsonTree.Empty)) is [var bought, ..]
                    ? UnionTexts.Format("msg_buy_objet", who, Text(UnionTexts.Item(bought.id).GetString("name")),
                        bought.count)
                    : UnionTexts.Format("msg_buy_objet", who, "", "");
            default:
                return "";
        }
    }

    private void Draw(JsonTree view)
    {
        (m_stocks, m_told) = (view.GetSubJsonTree("warehouseView", JsonTree.Empty), TimeMgr.instance.GetTimeStamp());
        DrawStocks();
        var log = view.GetSubJsonTreeList("warehouseLog").OrderByDescending(static use => use.GetInt("useTime"));
        xWidget<XList>("UsingDetailList").Refill([.. log], DrawUse);
    }

    /// <summary>They grow by the hour while the page is open.</summary>
    private void DrawStocks()
    {
        var hours = (float)(TimeMgr.instance.GetTimeStamp() - m_told) / Hour;
        xWidget<XList>("UnionResList").Refill([.. m_stocks.Branches()], (line, stock) =>
        {
            var item = ItemOf(stock.Key);
            var speed = stock.Row.GetFloat("speed");
            var most = stock.Row.GetInt("cap");
            var stored = stock.Row.GetInt("curCap");
            line.Paint("Icon", item.GetString("iconName"));
            line.Put("Name", Text(item.GetString("name")));
            if (stock.Key == Score)
            {
                line.Put("Capacity", LocalizationMgr.FormatNumberByResource(stored));
                line.Put("Yield", "--");
                return;
            }
            var now = Math.Max(stored, Math.Min(most, stored + (int)(speed * hours)));
            line.Put("Capacity",
                $"{LocalizationMgr.FormatNumberByResource(now)}/{LocalizationMgr.FormatNumberByResource(most)}");
            line.Put("Yield", ZubUnionController.GetYieldSpeed(speed));
        });
        TimerMgr.instance.SetDelayTimer(this, Growth, Minute, DrawStocks);
    }

    private void DrawUse(SceneObject line, JsonTree use)
    {
        DrawFace(line, "HeadIcon", use.GetString("head"));
        line.GetWidget<XAge>("Time").SetTime(use.GetInt("useTime"));
        line.Put("Des", Describe(use));
        line.GetWidget<XList>("List").Refill(JsonTree.ToID_CountArray(use.Branch("useList")), static (cell, spent) =>
        {
            cell.GetComponentInChildren<Sprite>().SetSpriteName(ItemOf(spent.id).GetString("iconName"));
            cell.Put("Label", $"{spent.count}");
        });
    }
}
