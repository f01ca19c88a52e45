namespace Movra.Game;

/// <summary>How the player is told that he lacks a good, and is offered more diamonds and resources.</summary>
public static class Shortage
{
    private const string Diamonds = "D";

    private static SceneObject Player => GlobalManager.main_actor!;

    private static ZubItemController Items => Player.GetZubItemController();

    /// <summary>Names what there isn't enough of.</summary>
    public static string NotEnough(string id) => Localization.Format("mail_function_365", NameOf(id));

    /// <summary>Whether the player has so many diamonds or so much of a resource; if not, he is offered more.</summary>
    /// <param name="got">Hears when he has been where there is more.</param>
    public static bool CanAfford(string id, long need, StdCallbackFunc? got = null)
    {
        if (Items.GetAllKindsItemCount(id) >= need)
            return true;
        Offer(id, need, got);
        return false;
    }

    /// <summary>As above, for several; the first that is short is told.</summary>
    public static bool CanAfford(JsonTree needs, StdCallbackFunc? got) =>
        needs.Keys.ToList().TrueForAll(id => CanAfford(id, needs.GetInt64(id), got));

    /// <summary>Whether he has so much of anything; if not, he is only told.</summary>
    public static bool CanAfford(string id, long need, string refusal)
    {
        if (Items.GetAllKindsItemCount(id) >= need)
            return true;
        UIMgr.instance.ShowMessage(refusal);
        return false;
    }

    /// <summary>Says how much is missing, and offers more.</summary>
    public static void Offer(string id, long need, StdCallbackFunc? got = null)
    {
        var whole = int.CreateSaturating(need);
        if (id == Diamonds)
        {
            Player.Need<ZubShopController>().CheckDiamondEnough(whole, true);
            return;
        }
        var missing = NumberFormat.Grouped(Math.Max(1, need - Items.GetAllKindsItemCount(id)));
        UIMgr.instance.ShowOKCancelMessageBox(
            Localization.Format("mail_function_364", NameOf(id), missing),
            () => UIUseResourceItems.ShowUI(id, whole, got), null);
    }

    private static string NameOf(string id) =>
        ItemTable.ItemName(id) is { Length: > 0 } name ? name : Localization.Get("item_name_" + id);
}
