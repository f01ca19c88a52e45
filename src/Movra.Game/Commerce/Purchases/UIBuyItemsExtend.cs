namespace Movra.Game;

/// <summary>Sells an item at the price and up to the limit that the opener names.</summary>
public class UIBuyItemsExtend : UIBuyCount
{
    /// <summary>Who sells.</summary>
    public enum TableType
    {
        /// <summary>Nobody: the opener is told the count and makes the purchase.</summary>
        nono = 0,
        item_sell = 1,
        vip_store = 2,
    }

    /// <summary>Offers a row of a table.</summary>
    /// <param name="s_num_limit">Below 1 for the row's own limit.</param>
    public static void ShowUI(TableType type, string id, int s_count, int s_num_limit, UIEventCallback? cb, Vector3 pos)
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
        ShowUI(type, item, id, price, s_count, s_num_limit > 0 ? s_num_limit : limit, cb, pos);
    }

    /// <summary>Only asks for a count and for consent to its price.</summary>
    /// <param name="cb">Gets these arguments back, with the chosen "s_count".</param>
    public static void ShowUI(string item_id, string buy_id, int s_price, int s_count, int s_num_limit,
        UIEventCallback? cb, Vector3 pos) =>
            ShowUI(TableType.nono, item_id, buy_id, s_price, s_count, s_num_limit, cb, pos);

    /// <param name="buy_id">What the seller calls the offer.</param>
    public static void ShowUI(
        TableType type, string item_id, string buy_id, int s_price, int s_count, int s_num_limit, UIEventCallback? cb,
        Vector3 pos) =>
        UIMgr.instance.ShowUI("BuyItemsExtendUI", JsonTree.Create(
            "type", (int)type, "item_id", item_id, "buy_id", buy_id, "s_price", s_price, "s_count", s_count,
            "s_num_limit", s_num_limit, "cb", cb, "pos", pos));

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
                Shop.BuyVipStore(Arguments.GetString("buy_id"), count, Answer);
                break;
            default:
                Answer(Arguments);
                break;
        }

        void Answer(JsonTree answer)
        {
            answer["s_count"] = count;
            CloseUI();
            cb?.Invoke(answer);
        }
    }
}
