namespace Movra.Game;

// Counts of items. An item whose count drops to 0 is removed from the store.
public partial class ZubItemController
{
    private const string AncientGoods = "GHOST";

    public int GetItemCount(string itemID) => Store.GetInt($"{BagPath}.{itemID}");

    /// <summary>Returns how many the player has of an item or a currency.</summary>
    public long GetAllKindsItemCount(string itemID) =>
        ZubPropController.IsCurrency(itemID) ? Store.GetInt64($"{ScorePath}.{itemID}")
        : itemID == AncientGoods ? Store.GetInt("ancientView.donateView.ghost")
        : GetItemCount(itemID);

    public void AddItemData(string itemID, int n)
    {
        var path = $"{(ZubPropController.IsCurrency(itemID) ? ScorePath : BagPath)}.{itemID}";
        Store.UpdatePropertySet(new JsonTree { [path] = Store.GetInt64(path) + n });
    }

    /// <summary>Adds items to the bag, given as counts by item id.</summary>
    /// <param name="showTip">Whether to show the items flying into the bag.</param>
    public void AddItemData(JsonTree reward_list, bool showTip)
    {
        var bag = Store.GetSubJsonTree(BagPath) ?? new JsonTree();
        foreach (var (id, _) in reward_list)
            bag.AddInt(id, reward_list.GetInt(id));
        Store.UpdatePropertySet(new JsonTree { [BagPath] = bag });
        if (showTip)
            UITaskReward.ShowGetRewardsFlowToTopLeft(reward_list, null, null);
    }

    public void RemoveItemData(string itemID, int n) => SetItemData(itemID, GetItemCount(itemID) - n);

    /// <summary>Removes the item and count that a request's form has as "item_id" and "item_num".</summary>
    public void RemoveItemData(JsonTree msg) => RemoveItemData(msg.GetString("item_id"), msg.GetInt("item_num"));

    /// <summary>Removes items, given as counts by item id, in a single change of the store.</summary>
    public void RemoveItemsData(JsonTree items)
    {
        var changes = new JsonTree();
        foreach (var (id, _) in items)
            changes[$"{BagPath}.{id}"] = CountOrNull(GetItemCount(id) - items.GetInt(id));
        Store.UpdatePropertySet(changes);
    }

    public void SetItemData(string itemID, int n) =>
        Store.UpdatePropertySet(new JsonTree { [$"{BagPath}.{itemID}"] = CountOrNull(n) });

    private static object? CountOrNull(int count) => count >= 1 ? count : null;
}
