using System.Text.Json.Nodes;

namespace Movra.Server;

// Shops whose offers change or are limited.
internal sealed partial class ShopAction
{
    private static readonly double[] s_mysteryPriceFactors = [1, 1, 0.9, 0.8, 0.7, 0.5];

    private long DayEnd => Calendar.DayStart(Now) + Calendar.SecondsPerDay;

    public void buyDiamondView()
    {
        var offers = new Offers(Player);
        Reply["activity"] = offers.Pages(static _ => true);
        Reply["normal"] = offers.PacksOf("normal").Select(id => (id, 1L)).ToTree();
    }

    public void heroDiamondView() =>
        Reply["activity"] = new Offers(Player).Pages(static pack => pack.Text("type").StartsWith("hero"));

    public void dailyDealView() => Reply.Merge(GetTodaysDeals());

    /// <summary>
    /// Buys a daily deal. Neither the price nor the goods are reported as changes, because clients update both
    /// themselves.
    /// </summary>
    public void dailyDealBuy()
    {
        var deals = GetTodaysDeals();
        var id = Form.Id("id");
        var option = Form.Int("buy_type", 1, 2);
        if (Tables["daily_store_item"][id] is not { } row || !deals["list"]!.AsArray().Any(listed => $"{listed}" == id))
            throw RefusalException.Impossible();
        deals.CountPurchase($"buy_arr.{id}.{option}", 1, row.Long("limit_num"));
        foreach (var (currency, amount) in row.At("type_price." + option).Amounts())
            Player.ChangeGoodsSilently(currency, -amount);
        Player.ChangeGoodsSilently(row.Text("item"), row.Long("num"));
        Reply["item_list"] = new JsonObject { [row.Text("item")] = row.Long("num") };
        Player.CountDeed(Deed.DailyDeal);
    }

    public void dailyDealRefresh()
    {
        var deals = GetTodaysDeals();
        var rules = Tables["daily_store_rule"];
        var freeRefreshes = rules.Long("store_free_refresh_num");
        if (deals.Long("free_reset") < freeRefreshes)
        {
            deals["free_reset"] = deals.Long("free_reset") + 1;
        }
        else
        {
            var paidRefreshes =
                deals.CountPurchase("reset", 1, rules.Long("store_refresh_time") - freeRefreshes, "msg_code_323");
            Player.ChangeGoods("D", -rules.Long("store_refresh_price." + paidRefreshes));
        }
        DrawDeals(deals);
    }

    public void mysteryStoreView()
    {
        var storeState = Player.ServerData.GetOrAdd("mystery");
        var rules = Tables["kelda_rule"];
        var isRefresh = Form.Int("refresh") == 1;
        if (isRefresh)
        {
            storeState.CountPurchase("refreshes", 1, rules.Long("mystery_refreshes"), "msg_update_max");
            Player.ChangeGoods("D", -rules.Long("mystery_fresh_cost"));
        }
        if (isRefresh || storeState.Long("e_t") <= Now)
        {
            storeState["list"] = new JsonObject(Tx.Random.Draw(Tables["mystery_store"], rules.Int("mystery_offers"))
                .Select((row, index) =>
                    KeyValuePair.Create($"{index + 1}", (JsonNode?)CreateMysteryOffer(row.Value!))));
            storeState["e_t"] = Now + rules.Long("mystery_stay");
        }
        Reply["list"] = storeState["list"]!.DeepClone();
        Reply["e_t"] = storeState.Long("e_t");
        Reply["lastRefreshNum"] = rules.Long("mystery_refreshes") - storeState.Long("refreshes");
    }

    public void buyMysteryItems()
    {
        var offer = Player.ServerData.Tree($"mystery.list.{Form.Int("grid")}") ?? throw RefusalException.Impossible();
        offer.CountPurchase("bought", 1, 1);
        Player.ChangeGoods(offer.Text("currency"), -offer.Long("price"));
        Player.Gain(offer["item"]);
    }

    public void resolveStoreView()
    {
        foreach (var (id, row) in Tables["decompose_store"])
            Reply.Set($"store_list.{row.Int("type")}.{id}.curNum",
                row.Long("limit") - Player.ServerData.Long("resolve_store." + id));
    }

    public void resolveStoreBuy()
    {
        var (id, count) = (Form.Id("id"), Form.Int("num", 1, int.MaxValue));
        var row = Tables["decompose_store"][id] ?? throw RefusalException.Impossible();
        Player.ServerData.CountPurchase("resolve_store." + id, count, row.Long("limit"), "msg_Soldout_Daily");
        Player.ChangeGoods(row.Int("type") == 2 ? "SS" : "MP", -row.Long("need") * count);
        Player.ChangeGoods(row.Text("item"), row.Long("num") * count);
        resolveStoreView();
    }

    public void vipStoreView()
    {
        Reply["store"] = Player.ServerData.GetOrAdd("vip_store").DeepClone();
        Reply["reset_time"] = DayEnd - Now;
    }

    private JsonObject GetTodaysDeals()
    {
        var deals = Player.ServerData.GetOrAdd("deals");
        if (deals.Long("next_ref_time") <= Now)
        {
            (deals["free_reset"], deals["reset"], deals["next_ref_time"]) = (0, 0, DayEnd);
            DrawDeals(deals);
        }
        return deals;
    }

    private void DrawDeals(JsonObject deals)
    {
        var drawn = Tx.Random.Draw(Tables["daily_store_item"], Tables["daily_store_rule"].Int("store_item_num"));
        deals["list"] = new JsonArray([.. drawn.Select(row => (JsonNode)row.Key)]);
        deals["buy_arr"] = new JsonObject();
    }

    private JsonObject CreateMysteryOffer(JsonNode row)
    {
        var priceFactor = Tx.Random.Pick(s_mysteryPriceFactors);
        return new JsonObject
        {
            ["item"] = row["item"]!.DeepClone(), ["currency"] = row.Text("currency"),
            ["price"] = (long)Math.Round(row.Double("price") * priceFactor), ["discount"] = priceFactor, ["bought"] = 0,
        };
    }
}
