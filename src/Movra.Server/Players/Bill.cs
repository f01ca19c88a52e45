using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>A price to pay: goods, and time that the player can skip for diamonds.</summary>
internal sealed class Bill(Player player, GameTables tables)
{
    private readonly Dictionary<string, long> _goods = [];

    /// <summary>
    /// Adds a price multiplied by a factor. The amounts are rounded, and halves go to the nearest even number.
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
            player.Change(id, -amount);
    }

    /// <summary>
    /// Pays diamonds for the time and for missing goods, and takes the remaining goods from the player.
    /// </summary>
    /// <param name="buysAll">Whether to buy the whole amount of any goods that run short, and not only the missing
    /// part. The player then keeps those that he has.</param>
    public void PayAtOnce(long seconds, bool buysAll = false)
    {
        var diamonds = PriceInDiamonds("T", seconds);
        foreach (var (id, amount) in _goods)
        {
            var missing = buysAll && amount > player.Owned(id) ? amount : Math.Max(0, amount - player.Owned(id));
            diamonds += Player.IsCurrency(id) ? PriceInDiamonds(id, missing) : missing * ItemPrice(id);
            player.Change(id, missing - amount);
        }
        player.Change("D", -diamonds);
    }

    /// <summary>Returns how many diamonds an amount of a resource, or of time ("T"), costs.</summary>
    public long PriceInDiamonds(string id, long amount)
    {
        var price = PriceRule.Diamonds(amount, column => tables["f_res_buy"].Double($"{id}.{column}"));
        return price > 0 || amount <= 0 ? price : throw new RefusalException("msg_code_1412");
    }

    private long ItemPrice(string item) =>
        tables["item_sell"].Long(item + ".D_purchase") is > 0 and var price
            ? price
            : throw new RefusalException("msg_code_1412");
}
