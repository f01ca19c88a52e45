using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>A price in items and currencies. A player can pay diamonds for what he lacks.</summary>
internal sealed class Bill(Player player, GameTables tables)
{
    private readonly Dictionary<string, long> _goods = [];

    /// <summary>
    /// Adds a price multiplied by a factor. Each amount is rounded to the nearest integer (2.5 to 2).
    /// </summary>
    public Bill Add(JsonNode? price, double factor = 1) => Add(price, amount => (long)Math.Round(amount * factor));

    /// <summary>Adds a price whose amounts are converted by a function.</summary>
    public Bill Add(JsonNode? price, Func<long, long> convert)
    {
        foreach (var (id, amount) in price.Amounts())
            _goods[id] = _goods.GetValueOrDefault(id) + convert(amount);
        return this;
    }

    public void Pay()
    {
        foreach (var (id, amount) in _goods)
            player.ChangeGoods(id, -amount);
    }

    /// <summary>
    /// Charges for a job that is finished at once: the goods that the player has, and diamonds for missing goods and
    /// for the job's time.
    /// </summary>
    /// <param name="buysAll">Whether to pay diamonds for the whole amount of a good if the player has too little of it.
    /// He then keeps what he has. Otherwise he only pays diamonds for the missing part.</param>
    public void PayAtOnce(long seconds, bool buysAll = false)
    {
        var diamonds = PriceInDiamonds("T", seconds);
        foreach (var (id, amount) in _goods)
        {
            var missing = buysAll && amount > player.GetOwnedAmount(id) ? amount
                : Math.Max(0, amount - player.GetOwnedAmount(id));
            diamonds += Player.IsCurrency(id) ? PriceInDiamonds(id, missing) : missing * ItemPrice(id);
            player.ChangeGoods(id, missing - amount);
        }
        player.ChangeGoods("D", -diamonds);
    }

    /// <summary>
    /// Returns the price in diamonds of an amount of a resource; of a number of seconds if the id is "T".
    /// </summary>
    public long PriceInDiamonds(string id, long amount)
    {
        var price = PriceRule.CalculatePriceInDiamonds(amount, column => tables["f_res_buy"].Double($"{id}.{column}"));
        return price > 0 || amount <= 0 ? price : throw new RefusalException("msg_code_1412");
    }

    private long ItemPrice(string item) =>
        tables["item_sell"].Long(item + ".D_purchase") is > 0 and var price
            ? price
            : throw new RefusalException("msg_code_1412");
}
