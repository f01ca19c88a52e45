namespace Movra.Game;

// Item counts: reads and changes how many items the player has.
public partial class ZubItemController
{
    private const string AncientGoods = "GHOST";

    public int GetItemCount(string itemID) => Store.GetInt($"{BagPath}.{itemID}");

    /// <summary>Returns the player's amount of an item or a currency.</summary>
    public long GetAllKindsItemCount(string itemID) =>
        ZubPropController.IsCurrency(itemID) ? Store.GetInt64($"{ScorePath}.{itemID}")
        : itemID == AncientGoods ? Store.GetInt("ancientView.donateView.ghost")
        : GetItemCount(itemID);

    public void AddItemData(string itemID, int n)
    {
        var path = $"{(ZubPropController.IsCurrency(itemID) ? ScorePath : BagPath)}.{itemID}";
        Store.UpdatePropertySet(new JsonTree { [path] = Store.GetInt64(path) + n });
    }

    /// <summary>Adds items to the bag.</summary>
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

    /// <summary>
    /// Removes items after a request. The request's form contains the item's id as "item_id" and the count as
    /// "item_num".
    /// </summary>
    public void RemoveItemData(JsonTree msg) => RemoveItemData(msg.GetString("item_id"), msg.GetInt("item_num"));

    /// <summary>Removes several kinds of items with a single update of the property store.</summary>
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
