namespace Movra.Game;

/// <summary>Offers items that fill up a resource.</summary>
public class UIUseResourceItems : XUI
{
    /// <param name="num">How much is needed.</param>
    public static void Show(string res_id, int num) =>
        UIMgr.instance.ShowUI("UseResourceItemsUI", JsonTree.Create("res_id", res_id, "num", num));
}
