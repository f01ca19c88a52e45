namespace Movra.Game;

/// <summary>Offers the items that give a resource of which the player has too little.</summary>
public class UIUseResourceItems : XUI
{
    public static void ShowUI(int itemType, int needNum, StdCallbackFunc? cb) =>
        UIMgr.instance.ShowUI("UseResourceItemsUI", JsonTree.Create("item_type", itemType, "need_num", needNum, "cb", cb));
}
