namespace Movra.Game;

/// <summary>
/// Checks whether the player can afford something. If not, shows a message or offers ways to get more.
/// </summary>
public static class Shortage
{
    private const string Diamonds = "D";

    private static SceneObject Player => GlobalManager.main_actor!;

    private static ZubItemController Items => Player.GetZubItemController();

    /// <summary>Returns the message that the player doesn't have enough of an item.</summary>
    public static string GetNotEnoughMessage(string id) => Localization.Format("mail_function_365", GetItemName(id));

    /// <summary>Returns whether the player has enough diamonds or enough of a resource. If not, offers more.</summary>
    /// <param name="onClosed">Called when the screen that offers more of a resource closes.</param>
    public static bool CheckAffordable(string id, long required, StdCallbackFunc? onClosed = null)
    {
        if (Items.GetAllKindsItemCount(id) >= required)
            return true;
        OfferMore(id, required, onClosed);
        return false;
    }

    /// <summary>
    /// Returns whether the player has enough of several currencies or items. If not, offers more of the first one that
    /// is missing.
    /// </summary>
    public static bool CheckAffordable(JsonTree needs, StdCallbackFunc? onClosed) =>
        needs.Keys.ToList().TrueForAll(id => CheckAffordable(id, needs.GetInt64(id), onClosed));

    /// <summary>Returns whether the player has enough of an item. If not, shows a message.</summary>
    public static bool CheckAffordable(string id, long required, string message)
    {
        if (Items.GetAllKindsItemCount(id) >= required)
            return true;
        UIMgr.instance.ShowMessage(message);
        return false;
    }

    /// <summary>Offers diamonds, or says how much of a resource is missing and offers items that give it.</summary>
    public static void OfferMore(string id, long required, StdCallbackFunc? onClosed = null)
    {
        var needed = int.CreateSaturating(required);
        if (id == Diamonds)
        {
            Player.Need<ZubShopController>().CheckDiamondEnough(needed, true);
            return;
        }
        var missing = NumberFormat.Grouped(Math.Max(1, required - Items.GetAllKindsItemCount(id)));
        UIMgr.instance.ShowOKCancelMessageBox(
            Localization.Format("mail_function_364", GetItemName(id), missing),
            () => UIUseResourceItems.ShowUI(id, needed, onClosed), null);
    }

    private static string GetItemName(string id) =>
        ItemTable.ItemName(id) is { Length: > 0 } name ? name : Localization.Get("item_name_" + id);
}
