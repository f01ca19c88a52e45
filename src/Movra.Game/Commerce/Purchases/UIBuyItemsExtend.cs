namespace Movra.Game;

/// <summary>Sells an item at a given price, up to a given limit.</summary>
public class UIBuyItemsExtend : UIBuyCount
{
    /// <summary>The table that contains the offer. It determines which request buys the item.</summary>
    public enum TableType
    {
        /// <summary>
        /// No table: the dialog only passes the chosen number to the callback, which makes the purchase.
        /// </summary>
        nono = 0,
        item_sell = 1,
        vip_store = 2,
    }

    /// <summary>Opens the dialog for a row of a table.</summary>
    /// <param name="maxCount">The largest number that can be bought; below 1 to use the row's own limit.</param>
    public static void ShowUI(TableType type, string id, int initialCount, int maxCount, UIEventCallback? cb,
        Vector3 pos)
    {
        if (type == TableType.nono)
            return;
        if (ConfigManager.GetConfig(type.ToString(), id) is not { } row)
        {
            Log.Error($"{type}error: {id}is not in '{type}' table,so can not buy");
            return;
        }
        var (item, price, limit) = type == TableType.vip_store
            ? (row.GetString("item"), row.GetInt("sell_price"), row.GetInt("buy_limit"))
            : (id, row.GetInt("D_purchase"), row.GetInt("D_num_limit"));
        ShowUI(type, item, id, price, initialCount, maxCount > 0 ? maxCount : limit, cb, pos);
    }

    /// <summary>
    /// Lets the player choose a number of items and confirm the price. The callback makes the purchase.
    /// </summary>
    /// <param name="cb">Receives the dialog's arguments, with the chosen number as "s_count".</param>
    public static void ShowUI(string item_id, string offerId, int unitPrice, int initialCount, int maxCount,
        UIEventCallback? cb, Vector3 pos) =>
            ShowUI(TableType.nono, item_id, offerId, unitPrice, initialCount, maxCount, cb, pos);

    /// <param name="offerId">The id of the offer in its table.</param>
    public static void ShowUI(
        TableType type, string item_id, string offerId, int unitPrice, int initialCount, int maxCount,
        UIEventCallback? cb,
        Vector3 pos) =>
        UIMgr.instance.ShowUI("BuyItemsExtendUI", JsonTree.Create(
            "type", (int)type, "item_id", item_id, "buy_id", offerId, "s_price", unitPrice, "s_count", initialCount,
            "s_num_limit", maxCount, "cb", cb, "pos", pos));

    protected override (int Price, int Limit) GetOffer() =>
        (Arguments.GetInt("s_price"), Arguments.GetInt("s_num_limit"));

    protected override void Buy(int count)
    {
        var cb = Arguments.GetUIEventCallback("cb");
        switch ((TableType)Arguments.GetInt("type"))
        {
            case TableType.item_sell:
                base.Buy(count);
                break;
            case TableType.vip_store:
                Shop.BuyVipStore(Arguments.GetString("buy_id"), count, Finish);
                break;
            default:
                Finish(Arguments);
                break;
        }

        void Finish(JsonTree result)
        {
            result["s_count"] = count;
            CloseUI();
            cb?.Invoke(result);
        }
    }
}
