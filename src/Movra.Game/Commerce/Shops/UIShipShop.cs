using static Movra.Game.ConfigManager;
using static Movra.Game.ItemTable;
using static Movra.Game.ShopViews;

namespace Movra.Game;

/// <summary>The shop of the trading boat. It sells goods for resources, and special packs for real money.</summary>
public class UIShipShop : ShopScreen
{
    private const int OnSale = 1, Bought = 2, Locked = 3;
    private const int SpecialStars = 3, RequiredCastleLevel = 10;

    private JsonTree m_offers = JsonTree.Empty;

    public static void Show()
    {
        if (Features.CheckFeatureIsUnlock(EnumBuildName.Boat))
            City.GetBoatView(static reply => UIMgr.instance.ShowUI("ShipShopUI", reply));
        else
            ShowMessage(NameValue("lord_talents_9", $"{Text("build_name_B1")} Lv.{RequiredCastleLevel}"));
    }

    /// <summary>Requests the goods from the server and shows them.</summary>
    public void RefreshUI() => City.GetBoatView(WhileOpen(reply =>
    {
        m_offers = reply;
        UpdateUI();
    }));

    public void UpdateUI()
    {
        ShowResources();
        Object.CountDown("RefreshTime", SecondsUntil(m_offers.GetInt("endTime")), RefreshUI);
        xWidget<XList>("items").Fill(GetOffers("normal").Concat(GetOffers("special")), (cell, offer) =>
        {
            if (offer.Kind == "special")
                ShowSpecial(cell, offer.Id, offer.State);
            else
                ShowNormal(cell, offer.Id, offer.State);
            cell.GetWidget<Button>("buy").Enabled = offer.State != Bought;
            ShowLock(cell, offer.Kind, offer.Id);
        });
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("DetailBtn", static () => UIRule.Show(RULE_TYPE.SHIP_SHOP, "", "word_ruleDescription"));
        RedrawOn(ShowResources, "user_info.score");
        OnDelivery(pack =>
        {
            if (pack.Length > 0)
                RefreshUI();
        });
    }

    protected override void Draw()
    {
        m_offers = Args;
        UpdateUI();
        OnResync(RefreshUI);
    }

    private static void ShowGoods(SceneObject cell, (string Id, int Count) goods, int stars, string caption)
    {
        cell.FillBox("vb", goods.Id, goods.Count);
        cell.SetText("name", $"[FFFF00]{ItemName(goods.Id)}[-]");
        cell.GetWidget<XList>("stars").Resize(stars);
        cell.GetWidget<Button>("buy").SetText(caption);
    }

    private static void ShowSpecial(SceneObject cell, string id, int state)
    {
        var pack = new Pack(id);
        ShowGoods(cell, ("SURPRISE", 1), SpecialStars, state == Bought ? Text("ship_function_3") : pack.Price);
        cell.GetComponent<Sprite>().SetSpriteName("shangpinkuang_huang");
        cell.GetWidget<Button>("buy").SetButtonSpriteName("btn_lvse");
        cell.SetActive("needResources", false);
        cell.SetActive("showItemDetail", true);
        cell.OnTap("buy", () => Shop.BuyPack(id));
        cell.OnTap("showItemDetail", () =>
            UISpecialReward.ShowUI([.. pack.SortedItems.Select(item => new ID_Count(item.Id, item.Count))], null));
    }

    private IEnumerable<(string Kind, string Id, int State)> GetOffers(string kind) =>
        GetCounts(m_offers.GetSubJsonTree(kind)).Select(offer => (kind, offer.Id, offer.Count));

    private void ShowResources()
    {
        foreach (var id in (ReadOnlySpan<string>)["R", "W", "G", "S", "I"])
            xSubObject("ResourcesBg").SetText(id, NumberFormat.Grouped(Store.GetInt64("user_info.score." + id)));
    }

    private void ShowNormal(SceneObject cell, string id, int state)
    {
        var row = Row("kelda_boat2", id);
        var (resource, price) = GetCounts(row.GetSubJsonTree("consume"))[0];
        var caption = Text(state == Bought ? "ship_function_3" : "ship_function_2");
        ShowGoods(cell, GetCounts(row.GetSubJsonTree("exchange"))[0], row.GetInt("star"), caption);
        cell.GetWidget<XResNeed>("needResources").SetNeedRes(resource, price, XResNeed.ResDisplayFormat.NEED);
        cell.SetActive("needResources", state != Bought);
        cell.OnTap("buy", () =>
        {
            if (City.CheckResIsEnough(resource, price, true))
                City.BoatShopBuy(id, _ => RefreshUI());
        });
    }

    private void ShowLock(SceneObject cell, string kind, string id)
    {
        var path = $"{kind}.{id}";
        var button = cell.GetWidget<Button>("lock");
        var state = m_offers.GetInt(path);
        button.Object.SetActive(state != Bought);
        button.SetButtonSpriteName(state == Locked ? "icon_suo" : "icon_jiesuo");
        button.SetListener(() =>
        {
            if (state == OnSale)
                City.BoatShopLock(id, _ => SetState(Locked));
            else
                City.BoatShopUnLock(id, _ => SetState(OnSale));
        });

        void SetState(int next)
        {
            m_offers.SetInt(path, next);
            City.CheckBoatRed();
            if (cell != null)
                ShowLock(cell, kind, id);
        }
    }
}
