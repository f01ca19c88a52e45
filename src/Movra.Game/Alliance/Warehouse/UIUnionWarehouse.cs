namespace Movra.Game;

/// <summary>The alliance's resources, and who has spent them on what.</summary>
[RequiresChild("UnionResList", typeof(XList))]
[RequiresChild("UsingDetailList", typeof(XList))]
public class UIUnionWarehouse : XUnionUI
{
    private const string Score = "Score";
    private const int FlagCell = 8;

    protected override bool IsForMembers => true;

    public static void Show() => ZubUnionController.ReqUnionWarehouseView(static reply => UIMgr.instance.ShowUI("UnionWarehouseUI", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Fill(xWidget<XList>("UnionResList")!, [.. e.ps.GetSubJsonTree("warehouseView").Branches()], static (line, stock) =>
        {
            var (item, isScore) = (ItemOf(stock.Key), stock.Key == Score);
            Part<Sprite>(line, "Icon").SetSpriteName(item.GetString("iconName"));
            SetText(line, "Name", Localization.Get(item.GetString("name")));
            SetText(line, "Capacity", isScore ? Short("curCap") : $"{Short("curCap")}/{Short("cap")}");
            SetText(line, "Yield", isScore ? "--" : ZubUnionController.GetYieldSpeed(stock.Row.GetFloat("speed")));

            string Short(string key) => LocalizationMgr.FormatNumberByResource(stock.Row.GetInt(key));
        });
        var log = e.ps.GetSubJsonTreeList("warehouseLog").OrderByDescending(static use => use.GetInt("useTime"));
        Fill(xWidget<XList>("UsingDetailList")!, [.. log], DrawUse);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnClick("DetailBtn", static () => ShowRules("desc_warehouse_clan"));
    }

    private static JsonTree ItemOf(string resource) => UnionTexts.Item(WorldController.GetUnionResId(resource));

    private static string Describe(JsonTree use)
    {
        var (who, id) = (UnionTexts.Typed(use, "userName"), use.GetString("id"));
        switch ((GroupWarehouseUseType)use.GetInt("type"))
        {
            case GroupWarehouseUseType.GROUP_RES_USE_TP_STUDY:
                return UnionTexts.Format("msg_recherche_tech", who, Localization.Get("technology_name_" + id));
            case GroupWarehouseUseType.GROUP_RES_USE_TP_BUILD:
                var building = ConfigManager.GetConfig("union_build", id) ?? JsonTree.Empty;
                var isOutpost = building.GetInt("map_type") == FlagCell && use.GetInt("useList.U_CRYSTAL") > 0;
                var name = isOutpost ? "flag_expedition" : building.GetString("id_key");
                return UnionTexts.Format("clanBuild_tips_14", who, Localization.Get(name));
            case GroupWarehouseUseType.USE_ITEM_FIX_BUILD:
                return JsonTree.ToID_CountArray(use.GetSubJsonTree("buyList", JsonTree.Empty)) is [var bought, ..]
                    ? UnionTexts.Format("msg_buy_objet", who, Localization.Get(UnionTexts.Item(bought.id).GetString("name")), bought.count)
                    : UnionTexts.Format("msg_buy_objet", who, "", "");
            default:
                return "";
        }
    }

    private void DrawUse(SceneObject line, JsonTree use)
    {
        SetHead(line, "HeadIcon", use.GetString("head"));
        SetText(line, "Time", UnionTexts.Age(use.GetInt("useTime")));
        SetText(line, "Des", Describe(use));
        Fill(Part<XList>(line, "List"), JsonTree.ToID_CountArray(use.GetSubJsonTree("useList", JsonTree.Empty)), static (cell, spent) =>
        {
            cell.GetComponentInChildren<Sprite>().SetSpriteName(ItemOf(spent.id).GetString("iconName"));
            SetText(cell, "Label", $"{spent.count}");
        });
    }
}
