using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>What something costs: goods, and time that diamonds can take away.</summary>
internal sealed class Bill(Player player, GameTables tables)
{
    private readonly Dictionary<string, long> _goods = [];

    /// <summary>Adds a price so many times, rounded after the factor with halves to the even number.</summary>
    public Bill Add(JsonNode? price, double factor = 1) => Add(price, amount => (long)Math.Round(amount * factor));

    /// <summary>Adds a price whose amounts go through a rule first.</summary>
    public Bill Add(JsonNode? price, Func<long, long> due)
    {
        foreach (var (id, amount) in price.Amounts())
            _goods[id] = _goods.GetValueOrDefault(id) + due(amount);
        return this;
    }

    public void Pay()
    {
        foreach (var (id, amount) in _goods)
            player.Change(id, -amount);
    }

    /// <summary>Pays for the time, and for what is missing, with diamonds.</summary>
    /// <param name="buysAll">What is short is bought whole, and the player keeps his own.</param>
    public void PayAtOnce(long seconds, bool buysAll = false)
    {
        var diamonds = Diamonds("T", seconds);
        foreach (var (id, amount) in _goods)
        {
            var missing = buysAll && amount > player.Owned(id) ? amount : Math.Max(0, amount - player.Owned(id));
            diamonds += Player.IsCurrency(id) ? Diamonds(id, missing) : missing * Price(id);
            player.Change(id, missing - amount);
        }
        player.Change("D", -diamonds);
    }

    /// <summary>Diamonds for an amount of a resource or of time ("T").</summary>
    public long Diamonds(string id, long amount)
    {
        var price = PriceRule.Diamonds(amount, column => tables["f_res_buy"].Double($"{id}.{column}"));
        return price > 0 || amount <= 0 ? price : throw new RefusalException("msg_code_1412");
    }

    private long Price(string item) =>
        tables["item_sell"].Long(item + ".D_purchase") is > 0 and var price
            ? price
            : throw new RefusalException("msg_code_1412");
}
