/*
 * Passes the item, count, callback and position to the purchase screen as named arguments.
 */
namespace Movra.Game;

/// <summary>Sells an item for diamonds.</summary>
public class UIBuyItems : XUI
{
    public static void ShowUI(string itemID, int s_count, UIEventCallback? cb, Vector3 pos) =>
        UIMgr.instance.ShowUI("BuyItemsUI", JsonTree.Create("itemID", itemID, "s_count", s_count, "cb", cb, "pos", pos));
}
