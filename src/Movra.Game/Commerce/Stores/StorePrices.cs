namespace Movra.Game;

/// <summary>Writes a store's own prices into the rows of the packs.</summary>
public static class StorePrices
{
    private const float Million = 1_000_000;

    private static IEnumerable<JsonTree> Packs =>
        (ConfigManager.GetConfig("payment_pc_h5") ?? JsonTree.Empty).Select(pack => pack.Value).OfType<JsonTree>();

    /// <summary>The ids by which a store knows the packs.</summary>
    public static string[] Products(string column) =>
        [.. Packs.Select(row => row.GetString(column)).Where(id => id.Length > 0)];

    /// <summary>For the first pack of a product.</summary>
    /// <param name="micros">The price in millionths of the currency's unit.</param>
    public static void Update(string product, string shown, long micros, string currency)
    {
        if (!ResourceManager.serverConfig.GetBool("update_price", true)
            || Packs.FirstOrDefault(row => row.GetString("Android_id") == product) is not { } pack)
            return;
        Change(pack, shown, micros / Million,
            row => (row["currency_type"], row["price"]) = (currency, micros / Million));
    }

    /// <summary>For all packs of a product, of a store that only tells the price as a text.</summary>
    public static void UpdateShown(string column, string product, string shown)
    {
        foreach (var pack in Packs.Where(row => row.GetString(column) == product))
            Change(pack, shown, PayController.GetPrice(shown), null);
    }

    private static void Change(JsonTree row, string shown, float price, Action<JsonTree>? more)
    {
        var unit = PayController.GetUnit(shown);
        var before = row.GetFloat("price");
        var original = row.GetFloat("original_price");
        row.frozen = false;
        if (original > 0 && before > 0)
        {
            row["original_price"] = price / before * original;
            row["show_original_price"] = unit
                + (price / before * original).ToString("0.##", CultureInfo.InvariantCulture);
        }
        (row["unit"], row["show_price"]) = (unit, shown);
        more?.Invoke(row);
        row.frozen = true;
    }
}
