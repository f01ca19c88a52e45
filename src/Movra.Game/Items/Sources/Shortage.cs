namespace Movra.Game;

/// <summary>How the player is told that he lacks a good, and where he is offered more of it.</summary>
public static class Shortage
{
    private const string Diamonds = "D", Campaign = "BARRIERALL";

    private static SceneObject Player => GlobalManager.main_actor!;

    private static ZubItemController Items => Player.GetZubItemController();

    /// <summary>Names what there isn't enough of.</summary>
    public static string NotEnough(string id) => Localization.Format("mail_function_365", NameOf(id));

    /// <summary>
    /// Whether the player has so much of a resource or an item; if not, he is offered what is missing.
    /// </summary>
    /// <param name="got">Hears when he has been where there is more.</param>
    public static bool Covers(string id, long need, StdCallbackFunc? got = null)
    {
        if (Items.GetAllKindsItemCount(id) >= need)
            return true;
        Offer(id, need, got);
        return false;
    }

    /// <summary>As above, for several; the first that is short is told.</summary>
    public static bool Covers(JsonTree needs, StdCallbackFunc? got) =>
        needs.Keys.ToList().TrueForAll(id => Covers(id, needs.GetInt64(id), got));

    /// <summary>As above, with a short word in place of the offer.</summary>
    public static bool Covers(string id, long need, string refusal)
    {
        if (Items.GetAllKindsItemCount(id) >= need)
            return true;
        UIMgr.instance.ShowMessage(refusal);
        return false;
    }

    /// <summary>Says how much is missing, and offers more.</summary>
    public static void Offer(string id, long need, StdCallbackFunc? got = null)
    {
        var missing = (int)Math.Clamp(need - Items.GetAllKindsItemCount(id), 1, int.MaxValue);
        if (id == Diamonds)
            Player.Need<ZubShopController>().CheckDiamondEnough(int.CreateSaturating(need), true);
        else if (WayTo(id, int.CreateSaturating(need), missing, got) is { } lead)
            UIMgr.instance.ShowOKCancelMessageBox(
                Localization.Format("mail_function_364", NameOf(id), Figures.Grouped(missing)), lead, null);
        else
            UIMgr.instance.ShowMessage(Localization.Format("lack_amount", NameOf(id), Figures.Grouped(missing)));
    }

    private static string NameOf(string id) =>
        ItemTable.ItemName(id) is { Length: > 0 } name ? name : Localization.Get("item_name_" + id);

    /// <summary>Where there is more; null for what only comes by itself.</summary>
    private static StdCallbackFunc? WayTo(string id, int need, int missing, StdCallbackFunc? got)
    {
        if (UIUseResourceItems.ItemType(id) != 0)
            return () => UIUseResourceItems.ShowUI(id, need, got);
        var row = ConfigManager.Row("item", id);
        return id switch
        {
            "M" or "HEP" or "H_DUST" => static () => UIFunctionButton.Open(Campaign),
            "SS" => UIDecomposeShop.Show,
            _ when row.ContainsKey("get_way") => () => UIGetItem.Show("Item", id, got),
            _ when EquipController.GetItemSellPrice(id) is not null =>
                () => UIBuyItems.ShowUI(id, missing, _ => got?.Invoke(), Vector3.Zero),
            _ when row.ContainsKey("get_way_tips") => () => UIGetItem.Show("soulStone", id, got),
            _ when ConfigManager.GetConfig("item_compose", id) is not null => () => UIDarknessActivityMerge.Show(id),
            _ => null,
        };
    }
}
