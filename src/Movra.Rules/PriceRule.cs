namespace Movra.Rules;

public static class PriceRule
{
    private const int Tiers = 13;

    /// <summary>
    /// Returns how many diamonds an amount of a resource or a number of seconds costs, or 0 if it can't be bought.
    /// </summary>
    /// <param name="getColumn">Returns a column of the row in "f_res_buy". The row has the upper limit of each price
    /// tier, and how much one diamond buys in that tier.</param>
    public static long CalculatePriceInDiamonds(long amount, Func<string, double> getColumn)
    {
        if (amount <= 0)
            return 0;
        var tier = 1;
        while (tier < Tiers && getColumn("limit_num" + tier) < amount)
            tier++;
        var amountPerDiamond = (float)getColumn("num" + tier);
        if (amountPerDiamond <= 0)
            amountPerDiamond = (float)getColumn("num" + Tiers);
        return amountPerDiamond > 0 ? Math.Max(1, (long)(1 / amountPerDiamond * amount)) : 0;
    }

    /// <summary>
    /// Returns the price of adding experience to a piece of a hero's equipment. Each level has its own price per point.
    /// </summary>
    /// <param name="levels">For each level, the experience at which progress towards it starts and ends, and the price
    /// per point.</param>
    public static long EquipmentExpCost(IEnumerable<(long Start, long End, double Rate)> levels, long before,
        long after) =>
        (long)Math.Round(
            levels.Sum(level => level.Rate * Math.Max(0, Math.Min(after, level.End) - Math.Max(before, level.Start))));
}
