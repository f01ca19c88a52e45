namespace Movra.Game;

/// <summary>Offers the items that give a resource of which the player has too little.</summary>
public class UIUseResourceItems : XUI
{
    public static void ShowUI(int itemType, int needNum, StdCallbackFunc? cb) =>
        UIMgr.instance.ShowUI("UseResourceItemsUI", JsonTree.Create("item_type", itemType, "need_num", needNum, "cb", cb));

    /// <summary>As above, for the code of a resource.</summary>
    public static void ShowUI(string res_id, int needNum, StdCallbackFunc? cb = null) => ShowUI(ItemType(res_id), needNum, cb);

    /// <summary>The type of the items that give a resource; 0 when there are none.</summary>
    public static int ItemType(string res_id) => res_id switch
    {
        "G" => 22,
        "W" => 23,
        "S" => 24,
        "I" => 25,
        "R" => 26,
        _ => 0,
    };
}
