namespace Movra.Game;

/// <summary>Lists the items that grant a city buff. The player can use or buy them.</summary>
public class UIUseIncreaseItems : PlayerScreen
{
    /// <param name="buffRows">The table rows of one buff, with a row for each duration. The column "item" contains the
    /// id of the item that grants the buff.</param>
    /// <param name="activeItemId">The item whose buff is running; empty for none.</param>
    public static void Show(JsonTree buffRows, string activeItemId)
    {
        var type = Items.GetItemCfg(buffRows.GetString("1.item"))?.GetInt("type") ?? 0;
        Items.ClassIfication(
            type,
            _ => UIMgr.instance.ShowUI("UseIncreaseItemsUI",
                JsonTree.Create("Increase", buffRows, "useItem", activeItemId)));
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, BagPath, "lord.hallows");
    }

    protected override void Draw()
    {
        var freeItemId = Player.GetHallowrController().FreeItemId;
        var itemIds = Args.GetSubJsonTree("Increase", JsonTree.Empty).Values.OfType<JsonTree>()
            .Select(row => row.GetString("item")).ToList();
        if (itemIds.Exists(static id => Items.GetItemCount(id) > 0 && Items.GetItemCfg(id) is null))
        {
            CloseUI();
            return;
        }
        var offeredItems = itemIds.FindAll(id =>
            Items.GetItemCfg(id) is { } row
            && (Items.GetItemCount(id) > 0 || id == freeItemId || row.GetInt("quick_buy") != 0));
        var list = xWidget<XList>("list");
        list.Resize(offeredItems.Count);
        foreach (var (index, id) in offeredItems.Index())
            ShowItem(list[index].Object, id, Items.GetItemCount(id), id == freeItemId);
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
