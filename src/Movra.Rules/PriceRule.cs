namespace Movra.Rules;

public static class PriceRule
{
    private const int Tiers = 13;

    /// <summary>The diamonds that buy an amount of a resource or of seconds; 0 where they aren't sold.</summary>
    /// <param name="row">
    /// Reads a column of the row of "f_res_buy": tier by tier its end, and what one diamond buys there.
    /// </param>
    public static long Diamonds(long amount, Func<string, double> row)
    {
        if (amount <= 0)
            return 0;
        var tier = 1;
        while (tier < Tiers && row("limit_num" + tier) < amount)
            tier++;
        var rate = (float)row("num" + tier);
        if (rate <= 0)
            rate = (float)row("num" + Tiers);
        return rate > 0 ? Math.Max(1, (long)(1 / rate * amount)) : 0;
    }

    /// <summary>
    /// What it costs to feed a piece of a hero's equipment: each level charges its own rate for what goes into it.
    /// </summary>
    /// <param name="levels">The experience with which the way to each begins and ends, and its rate.</param>
    public static long Feeding(IEnumerable<(long Start, long End, double Rate)> levels, long before, long after) =>
        (long)Math.Round(
            levels.Sum(level => level.Rate * Math.Max(0, Math.Min(after, level.End) - Math.Max(before, level.Start))));
}
