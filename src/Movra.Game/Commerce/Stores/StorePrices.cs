namespace Movra.Game;

/// <summary>Replaces the prices in the rows of the packs by those of a store.</summary>
public static class StorePrices
{
    private const float Million = 1_000_000;

    private static IEnumerable<JsonTree> Packs =>
        (ConfigManager.GetConfig("payment_pc_h5") ?? JsonTree.Empty).Select(pack => pack.Value).OfType<JsonTree>();

    /// <summary>Returns the product ids of the packs in a store.</summary>
    public static string[] Products(string column) =>
        [.. Packs.Select(row => row.GetString(column)).Where(id => id.Length > 0)];

    /// <summary>Updates the price of the first pack with a product id.</summary>
    /// <param name="micros">The price in millionths of the currency's unit.</param>
    public static void Update(string product, string priceText, long micros, string currency)
    {
        if (!ResourceManager.serverConfig.GetBool("update_price", true)
            || Packs.FirstOrDefault(row => row.GetString("Android_id") == product) is not { } pack)
            return;
        UpdateRow(pack, priceText, micros / Million,
            row => (row["currency_type"], row["price"]) = (currency, micros / Million));
    }

    /// <summary>Updates the price of all packs with a product id, for stores that only report prices as text.</summary>
    public static void UpdatePriceText(string column, string product, string priceText)
    {
        foreach (var pack in Packs.Where(row => row.GetString(column) == product))
            UpdateRow(pack, priceText, PayController.GetPrice(priceText), null);
    }

    private static void UpdateRow(JsonTree row, string priceText, float price, Action<JsonTree>? more)
    {
        var unit = PayController.GetUnit(priceText);
        var before = row.GetFloat("price");
        var original = row.GetFloat("original_price");
        row.frozen = false;
        if (original > 0 && before > 0)
        {
            row["original_price"] = price / before * original;
            row["show_original_price"] = unit
                + (price / before * original).ToString("0.##", CultureInfo.InvariantCulture);
        }
        (row["unit"], row["show_price"]) = (unit, priceText);
        more?.Invoke(row);
        row.frozen = true;
    }
}
