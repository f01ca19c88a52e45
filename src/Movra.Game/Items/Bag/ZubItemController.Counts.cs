namespace Movra.Game;

// How many there are. No item stays with a count of 0: its key goes.
public partial class ZubItemController
{
    private const string AncientGoods = "GHOST";

    public int GetItemCount(string itemID) => Store.GetInt($"{BagPath}.{itemID}");

    /// <summary>As <see cref="GetItemCount"/>, for currencies too.</summary>
    public long GetAllKindsItemCount(string itemID) =>
        ZubPropController.IsCurrency(itemID) ? Store.GetInt64($"{ScorePath}.{itemID}")
        : itemID == AncientGoods ? Store.GetInt("ancientView.donateView.ghost")
        : GetItemCount(itemID);

    public void AddItemData(string itemID, int n)
    {
        var path = $"{(ZubPropController.IsCurrency(itemID) ? ScorePath : BagPath)}.{itemID}";
        Store.UpdatePropertySet(new JsonTree { [path] = Store.GetInt64(path) + n });
    }

    /// <summary>Adds items by id and count.</summary>
    /// <param name="showTip">They fly into the bag.</param>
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

    /// <summary>Removes what a request named as "item_id" and "item_num".</summary>
    public void RemoveItemData(JsonTree msg) => RemoveItemData(msg.GetString("item_id"), msg.GetInt("item_num"));

    /// <summary>Removes items by id and count, as one change.</summary>
    public void RemoveItemsData(JsonTree items)
    {
        var changes = new JsonTree();
        foreach (var (id, _) in items)
            changes[$"{BagPath}.{id}"] = CountOrNothing(GetItemCount(id) - items.GetInt(id));
        Store.UpdatePropertySet(changes);
    }

    public void SetItemData(string itemID, int n) =>
        Store.UpdatePropertySet(new JsonTree { [$"{BagPath}.{itemID}"] = CountOrNothing(n) });

    private static object? CountOrNothing(int count) => count >= 1 ? count : null;
}
