/*
 * Checks the rules by which the client calculates with items, each with a small table made for the
 * test. No server is needed, because the methods are called directly and replies are passed in as
 * JSON. The cases lie on both sides of each limit, so a changed comparison or rounding shows up as
 * a failing case.
 */
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Items;

/// <summary>Tests the calculation of amounts, prices and effects of items.</summary>
public sealed class ItemRuleTests : ItemTest
{
    /// <summary>
    /// A further item is used up to a waste of 599 seconds. For 3000 seconds, an item of 3599 is
    /// suggested, but one of 3600 would waste a full ten minutes. For 3600 seconds, a second item
    /// of 3000 would waste 2400.
    /// </summary>
    [Theory]
    [InlineData(3600, 3000, 5, 1)]
    [InlineData(3600, 3000, 1, 1)]
    [InlineData(3600, 1800, 9, 2)]
    [InlineData(3000, 3600, 5, 0)]
    [InlineData(3000, 3599, 5, 1)]
    public void The_suggested_number_of_speed_ups_wastes_less_than_ten_minutes(int seconds, int secondsPerItem,
        int owned, int suggested) =>
        Assert.Equal(suggested, ZubItemController.GetAdciseUseSpeedItemCount(seconds, secondsPerItem, owned));

    /// <summary>
    /// The whole amount is charged at the rate of its range: 1000 / 100 = 10, but 1001 / 200 = 5.
    /// Above the last limit, num13 applies: 900,000 / 400 = 2250. A small amount such as 30 still
    /// costs 1, and nothing costs 0.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(30, 1)]
    [InlineData(1000, 10)]
    [InlineData(1001, 5)]
    [InlineData(900_000, 2250)]
    public void Large_amounts_of_a_resource_are_cheaper_per_unit(int amount, int diamonds)
    {
        SetTable("f_res_buy", """{"W":{"limit_num1":1000,"num1":100,"limit_num2":5000,"num2":200,"num13":400}}""");
        Assert.Equal(diamonds, Items.GetNeedDiamond("W", amount));
    }

    [Theory]
    [InlineData("ATK_24", false, "DEF_24")]
    [InlineData("ATK_24", true, "ATK_8")]
    [InlineData("FOOD_24", false, "")]
    public void A_city_buff_replaces_one_of_the_same_kind(string item, bool onlySameBuff, string replacedBuff)
    {
        // ATK_8 and ATK_24 share a branch of group 2, and DEF_24 has the neighbouring one. Both
        // DEF_24 and ATK_8 are active, so the flag decides which is found. Nothing of group 6 is
        // active, so FOOD_24 replaces nothing.
        SetTable("kelda_increase", """
            {"2":{"1":{"1":{"item":"ATK_8","type_key":"increase2"},"2":{"item":"ATK_24","type_key":"increase2"}},
             "2":{"1":{"item":"DEF_24","type_key":"increase2"}}},
             "6":{"3":{"1":{"item":"FOOD_24","type_key":"increase6"},"2":{"item":"FOOD_24","type_key":"twice"}}}}
            """);
        Assert.Equal(replacedBuff,
            Items.GetSameTypeBuff(item, JsonTree.Parse("""{"DEF_24":{},"ATK_8":{}}"""), onlySameBuff));
    }

    /// <summary>
    /// The level is that of the highest row whose experience is reached: 399 reaches 300 but not
    /// 400, so it is 7. Beyond the last row the level stays at 8.
    /// </summary>
    [Theory]
    [InlineData(150, 5)]
    [InlineData(200, 6)]
    [InlineData(399, 7)]
    [InlineData(9999, 8)]
    public void Experience_raises_the_lords_level(int exp, int level)
    {
        SetTable("item", """{"L":{"id":"L","type":163}}""");
        SetTable("lord_exp", """{"4":50,"5":100,"6":200,"7":300,"8":400}""");
        Items.AddActionEnergyData(JsonTree.Parse($$$"""
            {"syncItem":[{"itemId":"L","diff":-1}],"extra":{"lordExp":{{{exp}}},"wall_hp":70,"water":8}}
            """), false);
        Assert.Equal((level, exp), (Store.GetInt("lord.lv"), Store.GetInt("lord.exp")));
        Assert.Equal((70, 8), (Store.GetInt("wall_data.wall_info.hp"), Store.GetInt("churchView.water_btn")));
    }

    [Fact]
    public void Recipes_count_owned_materials_only_once()
    {
        // The lists alternate between an id and an amount, so a SWORD needs 2 BLADE and 3 WOOD.
        SetTable("item", """
            {"SWORD":{"id":"SWORD","need_item":["BLADE","2","WOOD","3"],"need_money":10},
             "BLADE":{"id":"BLADE","need_item":["ORE","2"],"need_money":5},"ORE":{"id":"ORE"},"WOOD":{"id":"WOOD"}}
            """);
        var itemController = Player.GetItemController();
        Store.UpdatePropertySet(
            new JsonTree { ["bagView.item_list"] = JsonTree.Parse("""{"BLADE":1,"ORE":2,"WOOD":2}""") });
        // One BLADE is owned and the other can be made from the 2 ORE, but one WOOD is missing.
        Assert.False(itemController.IsCanCompound("SWORD"));
        Assert.True(itemController.IsCanCompound("BLADE"));
        // The money is 10 for the SWORD and 5 for the one missing BLADE. The owned BLADE is listed
        // as such and needs no ORE, so ORE is 2 and not 4.
        Assert.Equal("""{"money":15,"item":{"BLADE":1,"ORE":2,"WOOD":3}}""",
            itemController.GetCompoundNeedInfo("SWORD").ToString());
    }

    [Theory]
    [InlineData("H21", "get_way_500|get_way_9")]
    [InlineData("H22", "get_way_9")]
    public void Soul_stones_come_from_campaign_stages_and_for_owned_heroes_from_the_exchange(string owned,
        string expectedSources)
    {
        // H21S belongs to the hero H21. Source 500 is therefore listed if H21 is owned, but not if
        // the player has H22.
        SetTable("item", """{"H21S":{"id":"H21S","type":2,"get_way_tips":{"0":"BR1_1","1":"BE1_1","2":500,"3":9}}}""");
        SetTable("barrier", """{"BR1_1":{"section":1,"map":"plain"}}""");
        SetTable("barrier_elite", """{"BE1_1":{"section":1,"map":"plain"}}""");
        SetTable("f_funtion_unlock_h5", "{}");
        Player.GetHeroController().AddHeroData(JsonTree.Create("id", owned));
        UIGetItem.Show("soulStone", "H21S", null);
        Host.Run(0.2f);
        var rows = UIMgr.instance.GetUI("GetItemUI")!.GetWidget<XList>("list");
        Assert.Equal(
            "chapter_index [36A756]copy_normalMode[-]|chapter_index [36A756]copy_eliteMode[-]|" + expectedSources,
            string.Join('|',
                rows.Select(row => row.Object.GetComponentsInChildren<Label>(includeInactive: false).Last().Text)));
    }

    [Fact]
    public void The_reward_of_a_gift_code_contains_only_gains()
    {
        // Money arrives as new totals and items with their change. D rose from 100 to 150, a gain
        // of 50, and G is unchanged. SPD1 counts with its diff of 2, not its num of 7, and the
        // used SPD2 is left out.
        var reply = JsonTree.Parse("""
            {"money":{"D":150,"G":4000},"syncItem":[{"itemId":"SPD1","num":7,"diff":2},{"itemId":"SPD2","diff":-1}]}
            """)!;
        Assert.Equal("""{"D":50,"SPD1":2}""",
            UIGiftCode.GetGains(reply, JsonTree.Create("D", 100, "G", 4000)).ToString());
    }
}
