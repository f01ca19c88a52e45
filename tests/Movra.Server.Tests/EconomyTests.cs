using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

/// <summary>
/// Checks that players can earn everything they need. Columns that contain goods are written as "table.column", however
/// deeply the column is nested. "table." stands for the keys of the table's rows.
/// </summary>
public class EconomyTests
{
    /// <summary>Columns with goods that players can earn again and again, not only once.</summary>
    private const string RepeatableSources = """
        building.p_target barrier_reward.reward idle.item gathering_finds.weights kelda_monster.reward kelda_monster.kill_reward
        kelda_lair.de_id task_daily.reward task_daily_reward.reward d_reward_online.reward cross_arena_ranking_reward.reward
        event_task.reward union_warehouse. union_integral.reward daily_activity.reward personal_activity_reward.reward_1
        ancient_task.reward theme_activity.reward touzi.show
        """;

    /// <summary>The name that tables use for the points earned by visiting companions.</summary>
    private const string CompanionPoints = "HEART";

    private const string Costs = """
        building.need_res kelda_technology.need_res soldier.need_res hero.soulstone hero_advance.train_consume vacancy.item
        lord_eq_advance.need_item lord_eq_advance.consume_g lord_suit_part_star.need_item kelda_mount_FB.advance kelda_mount_FB.exchange
        g_skill_advance.train_consume g_skill_advance.need_talent child.propose_need
        union_build.need_ures union_build.ancient_need_ures union_technology.need_res union_technology.need_union_res
        diamond_factory.item f_hero_call.cost_type hallows.item theme_activity.consume_item
        """;

    /// <summary>Items whose ids are in the server's code, and the best gems and crystals.</summary>
    private const string RequiredItems = """
        HEP M H_DUST BS1 SS MP SEAL ROSES POISON REBIRTH FLASH_KILL BUILD_HIRE SR1 CN1 CN2 CU1 CU2 UN_HORN DICE HOE PUZZLE DIVINE1 DIVINE2
        GEM1_9 GEM2_9 GEM3_9 GEM4_9 GEM5_9 CSL1_9 CSL2_9 CSL3_9
        """;

    /// <summary>
    /// Tables whose rows exchange or sell goods. `Goods` is the column of the goods. `Price` is the column of the
    /// price, or a currency such as "D". An empty string stands for the row's key.
    /// </summary>
    private static readonly (string Table, string Goods, string Price)[] s_trades =
    [
        ("item", "random_box_item_list", ""), ("item", "resolve", ""), ("kelda_lair_de", "reward", ""),
        ("lord_eq_material", "next_eq_id", ""), ("hero_mr", "", "need_item"), ("kelda_boat2", "exchange", "consume"),
        ("diamond_store_FB", "item", "D"), ("f_stonestore_item", "item", "D"),
        ("daily_store_item", "item", "type_price"),
        ("mystery_store", "item", "currency"), ("activity_store", "item_id", "consume_item_id"),
        ("ancient_store", "item", "cost_item"),
    ];

    /// <summary>
    /// The ways to get an item. `Id` is a way's number in the columns `get_way` and `get_way_tips` of the item table.
    /// Each item that names the way must be in one of the columns `Sources`.
    /// </summary>
    private static readonly (string Id, string Sources)[] s_itemSources =
    [
        ("2", "f_lottery_list.item"),
        ("102", "diamond_store_FB.item daily_store_item.item mystery_store.item vip_store.item"),
        ("115", "payment_pc_h5.item"), ("160", "kelda_monster.reward kelda_monster.kill_reward"),
        ("161", "kelda_lair.de_id"),
        ("162", "gathering_finds.weights"), ("163", "kelda_gem. lord_eq_material.next_eq_id"),
        ("164", "item.random_box_item_list"), ("165", "union_store.item"),
        ("500", "heros_exchang.HEROS1 heros_exchang.HEROS2"),
    ];

    [Fact]
    public async Task All_goods_that_something_costs_can_be_earned_repeatedly()
    {
        await using var game = await TestGame.Start();
        var tables = game.InTransaction(tx => tx.Tables);
        var offers = s_trades.SelectMany(trade => tables[trade.Table].Select(row => (
                Goods: GoodsIn(row, trade.Goods).ToList(),
                Price: Player.IsCurrency(trade.Price) ? [trade.Price] : GoodsIn(row, trade.Price).ToList())))
            .Concat(tables["item_sell"].Where(row => row.Value.Int("D_purchase") > 0)
                .Select(row => Offer(row.Key, "D")))
            .Concat(tables["decompose_store"].Select(row =>
                Offer(row.Value.Text("item"), row.Value.Int("type") == 2 ? "SS" : "MP")))
            .Concat(tables["kelda_gem"].Concat(tables["kelda_crystal"])
                .Select(gem => Offer(gem.Key, gem.Key[..^1] + (gem.Value.Int("1.lv") - 1))))
            .ToList();

        var earned = SplitWords(RepeatableSources).SelectMany(FindGoods).Append(CompanionPoints).ToHashSet();
        while (offers.Find(offer =>
            offer.Price.All(earned.Contains) && !offer.Goods.All(earned.Contains)).Goods is { } gains)
            earned.UnionWith(gains);

        var required = SplitWords(Costs).SelectMany(FindGoods).Concat(SplitWords(RequiredItems))
            .Concat(s_trades.Where(trade => trade.Price.Length > 1)
                .SelectMany(trade => FindGoods($"{trade.Table}.{trade.Price}")));
        Assert.True(earned.IsSupersetOf(required), "Play never gives " + string.Join(' ', required.Except(earned)));

        static (List<string> Goods, List<string> Price) Offer(string item, string price) => ([item], [price]);

        List<string> FindGoods(string columnPath) => EconomyTests.FindGoods(tables, columnPath);

        IEnumerable<string> GoodsIn(
            KeyValuePair<string, JsonNode?> row, string column) => EconomyTests.GoodsIn(tables, row, column);
    }

    [Fact]
    public async Task Items_can_be_found_at_the_sources_that_they_name()
    {
        await using var game = await TestGame.Start();
        var tables = game.InTransaction(tx => tx.Tables);
        Assert.Empty(s_itemSources.SelectMany(source => tables["item"]
            .Where(item => HasSource(item, source.Id)).Select(item => item.Key)
            .Except(SplitWords(source.Sources).SelectMany(name => FindGoods(tables, name)))
            .Select(item => $"{source.Id} for {item}")));

        static bool HasSource(KeyValuePair<string, JsonNode?> item, string source) => WithDescendants(item)
            .Where(column => column.Key is "get_way" or "get_way_tips").SelectMany(WithDescendants)
            .Any(entry => entry.Value is JsonValue value && $"{value}" == source);
    }

    [Fact]
    public void Every_usable_item_is_given_or_sold_somewhere()
    {
        var items = TestGame.Table("item");
        var otherData = string.Concat(
            TestGame.Tables().Where(table => table.Name != "item").Select(table => table.Rows.ToJsonString())
                .Concat(Directory.GetFiles(Path.Combine(TestGame.DownloadFolder, "..", "server"), "*.json")
                    .Select(File.ReadAllText))
                .Concat(items.Select(item => item.Value.At("random_box_item_list")?.ToJsonString())));
        Assert.Empty(
            items.Where(item => (bool?)item.Value!["useable"] == true && !otherData.Contains($"\"{item.Key}\""))
            .Select(item => item.Key));
    }

    private static string[] SplitWords(string text) =>
        text.Split([' ', '\n', '\r'], StringSplitOptions.RemoveEmptyEntries);

    private static List<string> FindGoods(GameTables tables, string columnPath)
    {
        var goods = tables[columnPath.Split('.')[0]].SelectMany(row => GoodsIn(tables, row, columnPath.Split('.')[1]))
            .ToList();
        Assert.True(goods.Count > 0, $"{columnPath} names no goods");
        return goods;
    }

    private static IEnumerable<string> GoodsIn(GameTables tables, KeyValuePair<string, JsonNode?> row, string column) =>
        column == ""
            ? [row.Key]
            : WithDescendants(row).Where(member => member.Key == column).SelectMany(WithDescendants)
                .SelectMany(member => (string[])[member.Key, member.Value is JsonValue value ? $"{value}" : ""])
                .Where(tables["item"].ContainsKey);

    /// <summary>Returns a JSON member and everything nested in it.</summary>
    private static IEnumerable<KeyValuePair<string, JsonNode?>> WithDescendants(
        KeyValuePair<string, JsonNode?> member) =>
        (member.Value is JsonArray list ? list.Select(entry => KeyValuePair.Create("", entry)) : member.Value.Members())
            .SelectMany(WithDescendants).Prepend(member);
}
