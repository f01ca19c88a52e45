namespace Movra.Game;

/// <summary>Lists the items that grant a city buff. The player can use or buy them.</summary>
public class UIUseIncreaseItems : PlayerScreen
{
    /// <param name="Increase">The table rows of the buff by size: "1", "2" and so on. Each row contains the id of the
    /// "item" that grants the buff.</param>
    /// <param name="useItem">The item whose buff is running; empty for none.</param>
    public static void Show(JsonTree Increase, string useItem)
    {
        var type = Items.GetItemCfg(Increase.GetString("1.item"))?.GetInt("type") ?? 0;
        Items.ClassIfication(
            type,
            _ => UIMgr.instance.ShowUI("UseIncreaseItemsUI",
                JsonTree.Create("Increase", Increase, "useItem", useItem)));
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, BagPath);
    }

    protected override void Draw()
    {
        var free = Player.GetHallowrController().FreeItem;
        var sizes = Args.GetSubJsonTree("Increase", JsonTree.Empty).Values.OfType<JsonTree>()
            .Select(size => size.GetString("item")).ToList();
        if (sizes.Exists(static id => Items.GetItemCount(id) > 0 && Items.GetItemCfg(id) is null))
        {
            CloseUI();
            return;
        }
        var offeredItems = sizes.FindAll(id =>
            Items.GetItemCfg(id) is { } row
            && (Items.GetItemCount(id) > 0 || id == free || row.GetInt("quick_buy") != 0));
        var list = xWidget<XList>("list");
        list.Resize(offeredItems.Count);
        foreach (var (index, id) in offeredItems.Index())
            ShowItem(list[index].Object, id, Items.GetItemCount(id), id == free);
    }

    private void ShowItem(SceneObject row, string id, int owned, bool isFree)
    {
        var item = ConfigManager.Row("item", id);
        var price = City.ItemIdGetItemSell(id);
        row.Need<XSpeedItemRow>().Show(item, owned, price, isFree);
        row.Need("UseBtn").SetListener(() =>
        {
            if (isFree)
                Use(id);
            else
                Items.ConfirmShield(id, () => Use(id));
        });
        row.Need("BuyBtn").SetListener(() => Player.Need<ZubShopController>().UseDiamond(
            price, () => Items.ConfirmShield(id, () => Use(id)), null,
            ZubShopController.EUseDiamondTipFlag.BUY_INCREASE, true, true));
    }

    private void Use(string id)
    {
        Items.UseIncreaseItem(Args.GetString("useItem"), id);
        CloseUI();
    }
}
