namespace Movra.Game;

/// <summary>How the shop shows prices that are paid outside of app stores.</summary>
internal static class PriceTexts
{
    /// <summary>Writes the texts into the table of packs, each price with the unit before it.</summary>
    public static void Write(string unit)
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
                pack["show_original_price"] = unit + pack.GetString("original_price");
            pack["show_price"] = unit + pack.GetString("price");
            pack["unit"] = unit;
            pack.frozen = true;
        }
    }
}
