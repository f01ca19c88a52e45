namespace Movra.Game;

/// <summary>The price texts of packs that are sold outside of app stores.</summary>
internal static class PriceTexts
{
    /// <summary>Writes the price texts into the table of packs, with the currency before each price.</summary>
    public static void Write(string currency)
    {
        if (ConfigManager.GetConfig("payment_pc_h5") is not { } table)
            return;
        foreach (var value in table.Values)
        {
            if (value is not JsonTree pack)
                continue;
            pack.frozen = false;
            if (pack.HaveOwnValue("original_price") && pack.GetFloat("price") > 0
                && pack.GetFloat("original_price") > 0)
                pack["show_original_price"] = currency + pack.GetString("original_price");
            pack["show_price"] = currency + pack.GetString("price");
            pack["unit"] = currency;
            pack.frozen = true;
        }
    }
}
