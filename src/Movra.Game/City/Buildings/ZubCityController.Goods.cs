namespace Movra.Game;

// Items and resources.
public partial class ZubCityController
{
    /// <summary>What is in the bag, by item.</summary>
    public JsonTree ZubItemList => Store.GetSubJsonTree("bagView.item_list") ?? new JsonTree();

    /// <summary>The sprite of a resource by its code; empty for what is no resource.</summary>
    public static string ResNameToResIcon(string code) => code is "W" or "S" or "I" or "R" or "G" or "D" ? code : "";

    /// <summary>All items of a type, owned or not.</summary>
    public List<JsonTree> GetItemListByType(int type) => Object.GetZubItemController().GetItemsByType(type);

    /// <summary>The diamonds that an item costs; 0 when it isn't for sale.</summary>
    public int ItemIdGetItemSell(string itemId) =>
        ConfigManager.GetConfig("item_sell", itemId)?.GetInt("D_purchase") ?? 0;

    /// <summary>Sets how many of an item are left, if there are any, without telling anybody.</summary>
    public void ChangeTransferItemNum(string itemId, int num)
    {
        if (Store.GetSubJsonTree("bagView.item_list") is { } items && items.ContainsKey(itemId))
            items[itemId] = num;
    }
}
