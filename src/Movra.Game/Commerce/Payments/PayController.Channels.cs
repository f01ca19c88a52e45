namespace Movra.Game;

// Converts prices and orders to the formats that stores and payment channels need.
public partial class PayController
{
    private static readonly string[] s_kindNames = ["s_recharge_text_0", "s_recharge_text_1", "recharge_110_name",
        "s_gift_package"];

    /// <summary>Returns the currency in a store's price text, such as "HK$" in "HK$1999.00".</summary>
    public static string GetUnit(string showPrice) =>
        string.Concat(showPrice.Where(c => !char.IsAsciiDigit(c) && c is not ('.' or ',' or '|')));

    /// <summary>Returns the number in a store's price text; 0 if there is none.</summary>
    public static float GetPrice(string showPrice) => float.TryParse(
        string.Concat(showPrice.Where(c => char.IsAsciiDigit(c) || c is '.' or ',')), CultureInfo.InvariantCulture,
        out var price)
        ? price
        : 0;

    /// <summary>
    /// Returns a pack's row in the table "payment_pc_h5"; null if the table doesn't contain the pack.
    /// </summary>
    public static JsonTree? GetPackRow(string id) => ConfigManager.GetConfig("payment_pc_h5", id);

    /// <summary>Returns the name of a pack for a payment channel's own dialog.</summary>
    public static string GetOrderOnlyName(string rowId)
    {
        if (ConfigManager.GetConfig("recharge", rowId) is not { } row)
            return Localization.Get(ConfigManager.Row(Pack.TableName, rowId).GetString("name"));
        return row.GetInt("tag2") switch
        {
            0 when row.GetInt("mcard") != 0 => Localization.Get(row.GetString("name")),
            var kind and (0 or LimitedHeroKind or GiftPackageKind) =>
                $"{row.GetString("unit")}{row.GetString("price")} {Localization.Get(s_kindNames[kind])}",
            var kind => Localization.Get(s_kindNames[kind == FundKind ? FundKind : 0]),
        };
    }

    /// <summary>Asks the server to create its own record of an order, which some payment channels need.</summary>
    public static void CreateEmptyOrder(JsonTree order, string orderType, UIEventCallback cb)
    {
        order["order_type"] = orderType;
        GlobalManager.requestMgr.Request("/payMgr/createEmptyOrder", JsonTree.Create("order", order),
            (_, _, _, reply) =>
                cb(reply.GetSubJsonTree("order", JsonTree.Empty)));
    }
}
