namespace Movra.Game;

/// <summary>The items that give one city buff, to use or to buy.</summary>
public class UIUseIncreaseItems : XUI
{
    private string useItem = "";

    public UIUseIncreaseItems() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    private static SceneObject Player => GlobalManager.main_actor!;

    /// <param name="Increase">The sizes of the buff: "1", "2", ..., each with its "item".</param>
    /// <param name="useItem">The item whose buff runs now; empty for none.</param>
    public static void Show(JsonTree Increase, string useItem)
    {
        var items = Player.GetZubItemController();
        var type = items.GetItemCfg(Increase.GetString("1.item"))?.GetInt("type") ?? 0;
        items.ClassIfication(
            type, _ => UIMgr.instance.ShowUI("UseIncreaseItemsUI", JsonTree.Create("Increase", Increase, "useItem", useItem)));
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        useItem = e.ps.GetString("useItem");
        var items = Player.GetZubItemController();
        var free = Player.GetHallowrController().FreeItem;
        var sizes = e.ps.GetSubJsonTree("Increase", JsonTree.Empty).Values.OfType<JsonTree>()
            .Select(size => size.GetString("item")).ToList();
        if (sizes.Exists(id => items.GetItemCount(id) > 0 && items.GetItemCfg(id) is null))
        {
            CloseUI();
            return;
        }
        var offered = sizes.FindAll(id =>
            items.GetItemCfg(id) is { } row && (items.GetItemCount(id) > 0 || id == free || row.GetInt("quick_buy") != 0));
        var list = xWidget<XList>("list");
        list.Resize(offered.Count);
        foreach (var (index, id) in offered.Index())
            Fill(list[index].Object, id, items.GetItemCount(id), id == free);
    }

    private void Fill(SceneObject row, string id, int owned, bool isFree)
    {
        var item = ConfigManager.Row("item", id);
        var price = Player.GetZubCityController().ItemIdGetItemSell(id);
        row.Need<XSpeedItemRow>().Show(item, owned, price, isFree);
        row.Need("UseBtn").SetListener(() =>
        {
            if (isFree)
                Use(id);
            else
                Player.GetZubItemController().ConfirmShield(id, () => Use(id));
        });
        row.Need("BuyBtn").SetListener(() => Player.Need<ZubShopController>().UseDiamond(
            price, () => Player.GetZubItemController().ConfirmShield(id, () => Use(id)), null,
            ZubShopController.EUseDiamondTipFlag.BUY_INCREASE, true, true));
    }

    private void Use(string id)
    {
        Player.GetZubItemController().UseIncreaseItem(useItem, id);
        CloseUI();
    }
}
