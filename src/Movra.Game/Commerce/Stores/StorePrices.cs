namespace Movra.Game;

/// <summary>Replaces the prices in the packs' rows with the prices of a store.</summary>
public static class StorePrices
{
    private const float Million = 1_000_000;

    private static IEnumerable<JsonTree> Packs =>
        (ConfigManager.GetConfig("payment_pc_h5") ?? JsonTree.Empty).Select(pack => pack.Value).OfType<JsonTree>();

    /// <summary>Returns the packs' product ids from the column of a store.</summary>
    public static string[] GetProductIds(string column) =>
        [.. Packs.Select(row => row.GetString(column)).Where(id => id.Length > 0)];

    /// <summary>Updates the price of the first pack that has this product id.</summary>
    /// <param name="micros">The price in millionths of the currency's unit.</param>
    public static void Update(string product, string priceText, long micros, string currency)
    {
        if (!ResourceManager.serverConfig.GetBool("update_price", true)
            || Packs.FirstOrDefault(row => row.GetString("Android_id") == product) is not { } pack)
            return;
        UpdateRow(pack, priceText, micros / Million,
            row => (row["currency_type"], row["price"]) = (currency, micros / Million));
    }

    /// <summary>
    /// Updates the price of all packs that have this product id. For stores that report prices only as text.
    /// </summary>
    public static void UpdatePriceText(string column, string product, string priceText)
    {
        foreach (var pack in Packs.Where(row => row.GetString(column) == product))
            UpdateRow(pack, priceText, PayController.GetPrice(priceText), null);
    }

    private static void UpdateRow(JsonTree row, string priceText, float price, Action<JsonTree>? changeRow)
    {
        var unit = PayController.GetUnit(priceText);
        var oldPrice = row.GetFloat("price");
        var oldOriginalPrice = row.GetFloat("original_price");
        row.frozen = false;
        if (oldOriginalPrice > 0 && oldPrice > 0)
        {
            row["original_price"] = price / oldPrice * oldOriginalPrice;
            row["show_original_price"] = unit
                + (price / oldPrice * oldOriginalPrice).ToString("0.##", CultureInfo.InvariantCulture);
        }
        (row["unit"], row["show_price"]) = (unit, priceText);
        changeRow?.Invoke(row);
        row.frozen = true;
    }
}
