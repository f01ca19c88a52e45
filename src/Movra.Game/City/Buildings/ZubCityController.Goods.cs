namespace Movra.Game;

// Items and resources.
public partial class ZubCityController
{
    /// <summary>Number of each item in the bag, by item id.</summary>
    public JsonTree ZubItemList => Store.GetSubJsonTree("bagView.item_list") ?? new JsonTree();

    /// <summary>Returns the sprite name of a resource code, or an empty string for any other code.</summary>
    public static string ResNameToResIcon(string code) => code is "W" or "S" or "I" or "R" or "G" or "D" ? code : "";

    /// <summary>All items of a type, owned or not.</summary>
    public List<JsonTree> GetItemListByType(int type) => Object.GetZubItemController().GetItemsByType(type);

    /// <summary>Returns the price of an item in diamonds, or 0 if it isn't for sale.</summary>
    public int ItemIdGetItemSell(string itemId) =>
        ConfigManager.GetConfig("item_sell", itemId)?.GetInt("D_purchase") ?? 0;

    /// <summary>Changes the number of an item that is in the bag, without notifying listeners.</summary>
    public void ChangeTransferItemNum(string itemId, int num)
    {
        if (Store.GetSubJsonTree("bagView.item_list") is { } items && items.ContainsKey(itemId))
            items[itemId] = num;
    }
}
