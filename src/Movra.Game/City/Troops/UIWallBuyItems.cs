namespace Movra.Game;

/// <summary>Sells items that mend the wall.</summary>
public static class UIWallBuyItems
{
    /// <param name="needNum">The durability to reach.</param>
    public static void ShowUI(string itemID, int needNum, UIEventCallback? cb) =>
        UIMgr.instance.ShowUI("WallBuyItemsUI", JsonTree.Create("need_num", needNum, "item_id", itemID, "cb", cb));
}
