namespace Movra.Game;

/// <summary>Shows everything that a pack contains.</summary>
public class UIShowStoredValueItems : ShopScreen
{
    public static void Show(string packId, JsonTree row, int time) => UIMgr.instance.ShowUI(
        "ShowStoredValueItemsUI", JsonTree.Create("activityId", packId, "configValue", row, "time", time));

    protected override void Draw()
    {
        var pack = new Pack(Args.GetString("activityId"), Args.GetSubJsonTree("configValue"));
        SetText("title", Text(pack.Row.GetString("name")));
        XPackPage.ShowPicture(xWidget<Picture>("scene"), pack, Store.GetString("themeActivity.theme_id"));
        XPackPage.ShowHero(Object, pack);
        SetActive("burst", pack.ValuePercent > 100);
        SetText("discount", $"{(int)pack.ValuePercent:N0}%");
        Pack.ShowLines(xWidget<XList>("list"), pack.Goods);
        pack.ShowPrices(xSubObject("BuyBtn"));
        OnTap("BuyBtn", () => Shop.BuyPack(pack.Id, true, CloseUI));
    }
}
