using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

public sealed class PriceTests
{
    [Fact]
    public async Task No_offer_costs_more_than_in_the_item_shop_and_no_pack_overstates_its_value()
    {
        await using var game = await TestGame.Start();
        var tables = game.InTransaction(tx => tx.Tables);
        var offers = tables["vip_store"]
            .Select(row => ("vip_store", row, GetGoods(row.Value), row.Value.Long("sell_price")))
            .Concat(tables["diamond_store_FB"].Select(row =>
                ("diamond_store_FB", row, GetGoods(row.Value), row.Value.Long("need_diamond"))))
            .Concat(tables["daily_store_item"].Select(row =>
                ("daily_store_item", row, GetGoods(row.Value), row.Value.Long("type_price.1.D"))))
            .Concat(tables["mystery_store"].Where(row => row.Value.Text("currency") == "D")
                .Select(row => ("mystery_store", row, GetGoods(row.Value), row.Value.Long("price"))))
            .Concat(tables["theme_activity"].At("10.task").Members()
                .Select(row => ("theme_activity", row, GetGoods(row.Value), row.Value.Long("D_discount"))));
        Assert.All(offers, offer => Assert.True(
            GetShopPrice(offer.Item3) is not { } shopPrice || offer.Item4 <= shopPrice,
            $"{offer.Item1} {offer.row.Key}: {offer.Item4} for {offer.Item3.ToTree()}"));
        Assert.All(tables["payment_pc_h5"].Where(pack => pack.Value.Long("item_diamond_value") > 0), pack =>
            Assert.Equal(GetShopPrice(GetGoods(pack.Value)) ?? pack.Value.Long("item_diamond_value"),
                pack.Value.Long("item_diamond_value")));
        Assert.All(tables["payment_pc_h5"], pack => Assert.True(
            GetShopPrice(GetGoods(pack.Value)) is not { } shopPrice
                || 100 * pack.Value.Double("original_price") <= shopPrice + pack.Value.Long("diamond")
                    + pack.Value.Long("usual_giving_diamond"),
            $"{pack.Key} isn't worth its former price"));

        // Checks that each price matches the discount that the offer shows.
        var discountedOffers = tables["vip_store"]
            .Select(row => (row, row.Value.Long("sell_price"), row.Value.Double("discount")))
            .Concat(tables["daily_store_item"].Select(row =>
                (row, row.Value.Long("type_price.1.D"), row.Value.Double("count1"))));
        Assert.All(discountedOffers, offer => Assert.Equal(
            GetShopPrice(GetGoods(offer.row.Value)) is { } shopPrice
            ? (long)Math.Round(shopPrice * offer.Item3) : offer.Item2,
            offer.Item2));

        // The column `id` has to equal the row's key, because orders refer to a pack by this column.
        Assert.All(tables["payment_pc_h5"], static pack => Assert.Equal(pack.Key, pack.Value.Text("id")));

        // Returns what the goods cost in the item shop, or null if the shop doesn't sell all of them.
        long? GetShopPrice(List<(string Id, long Amount)> goods) =>
            goods.All(good => GetItemPrice(good.Id) > 0)
            ? goods.Sum(good => GetItemPrice(good.Id) * good.Amount) : null;

        long GetItemPrice(string id) => tables["item_sell"].Long(id + ".D_purchase");

        static List<(string Id, long Amount)> GetGoods(JsonNode? row) => row.At("item") is JsonObject items
            ? [.. items.Amounts()]
            : [(row.Text("item"), row.Long("num"))];
    }

    [Fact]
    public async Task Larger_amounts_never_cost_less_and_items_never_cost_more_than_what_they_give()
    {
        await using var game = await TestGame.Start();
        var tables = game.InTransaction(tx => tx.Tables);
        var prices = new Bill(game.InTransaction(tx => tx.GetPlayer(1)), tables);
        foreach (var (id, row) in tables["f_res_buy"])
            for (var tier = 1; tier <= 13; tier++)
                Assert.InRange(prices.PriceInDiamonds(id, row.Long("limit_num" + tier)), 1,
                    prices.PriceInDiamonds(id, row.Long("limit_num" + tier) + 1));

        // Checks that no item costs more than the time or resources that it gives, which can also be bought directly.
        // Skips items for alliance buildings, because their time can't be bought.
        string[] timeEffects = ["spd_time", "spd_build", "spd_research", "spd_soldier", "spd_treat", "spd_trap",
            "spd_wall_restore", "forging_time"];
        foreach (var (item, itemRow) in tables["item_sell"].Where(itemRow => !itemRow.Key.StartsWith("UBUILD")))
            foreach (var (gain, amount) in tables["item"].At(item + ".effect").Amounts())
                if (timeEffects.Contains(gain) || tables["f_res_buy"].ContainsKey(gain))
                    Assert.True(
                        itemRow.Long("D_purchase") <= prices.PriceInDiamonds(timeEffects.Contains(gain) ? "T" : gain,
                            amount),
                        item);
    }
}
