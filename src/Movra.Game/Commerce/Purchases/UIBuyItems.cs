namespace Movra.Game;

/// <summary>Sells an item for diamonds, at its usual price.</summary>
public class UIBuyItems : UIBuyCount
{
    /// <param name="initialCount">The number that is selected at first.</param>
    /// <param name="cb">Receives the reply to the purchase.</param>
    /// <param name="pos">The position to which the purchased items fly; zero for the bag.</param>
    public static void ShowUI(string itemID, int initialCount, UIEventCallback? cb, Vector3 pos)
    {
        if (EquipController.GetItemSellPrice(itemID) is null)
            Log.Error($"error {itemID} can not buy");
        else
            UIMgr.instance.ShowUI("BuyItemsUI",
                JsonTree.Create("item_id", itemID, "s_count", initialCount, "cb", cb, "pos", pos));
    }

    protected override (int Price, int Limit) GetOffer()
    {
        if (EquipController.GetItemSellPrice(itemID) is { } row)
            return (row.GetInt("D_purchase"), row.GetInt("D_num_limit"));
        Log.Error("error item_sell not config " + itemID);
        throw new KeyNotFoundException("the item has no price");
    }
}
