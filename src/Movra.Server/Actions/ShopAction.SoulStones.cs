using System.Text.Json.Nodes;

namespace Movra.Server;

// Sells the soul stones of three heroes a day. Each purchase raises the price of the next.
internal sealed partial class ShopAction
{
    private const int StoneOffers = 3, StonesPerPurchase = 5, SecondsPerDay = 86400;

    private List<string> StonesOnOffer => [.. Tables["f_stonestore_item"].Select(row => row.Key)
        .OrderBy(key => RandomExtensions.Hash(Now / SecondsPerDay, long.Parse(key))).Take(StoneOffers)];

    /// <summary>The number of today's purchases of each offer.</summary>
    private JsonObject StonesBought
    {
        get
        {
            if (Player.ServerData.Long("stone_store.day") != Now / SecondsPerDay)
                Player.ServerData["stone_store"] = new JsonObject { ["day"] = Now / SecondsPerDay };
            return Player.ServerData.GetOrAdd("stone_store");
        }
    }

    public void soulStoneView()
    {
        Reply["next_ref_time"] = (Now / SecondsPerDay + 1) * SecondsPerDay;
        foreach (var (index, key) in StonesOnOffer.Index())
        {
            Reply.Set($"list.{index + 1}", key);
            Reply.Set($"price_arr.{index + 1}", StonePrice(key));
            Reply.Set($"can_buy_arr.{index + 1}", StonesLeft(key));
        }
    }

    public void buySoulStone()
    {
        var key = StonesOnOffer[(int)Form.Int("type", 1, StoneOffers) - 1];
        if (StonesLeft(key) < 1)
            throw new RefusalException("msg_code_804");
        var stone = Tables["f_stonestore_item"].Text(key + ".item");
        Player.ChangeGoods("D", -StonePrice(key));
        Player.ChangeGoodsSilently(stone, StonesPerPurchase);
        StonesBought[key] = StonesBought.Long(key) + 1;
        Reply["item_list"] = new JsonObject { [stone] = StonesPerPurchase };
        (Reply["next_diamond"], Reply["can_buy_num"]) = (StonePrice(key), StonesLeft(key));
    }

    private long StonePrice(string key) =>
        Tables["f_stonestore_item"].Long(key + ".price")
            + Tables["f_stonestore_item"].Long(key + ".step") * StonesBought.Long(key);

    private long StonesLeft(string key) =>
        Tables["f_stonestore_item"].Long(key + ".limit") - StonesBought.Long(key);
}
