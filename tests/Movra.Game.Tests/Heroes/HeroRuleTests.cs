/*
 * Checks rules that the client works out from player data alone: attributes and power, the
 * experience a hero can still take, red points, and what happens when a hero is added. The first
 * test overrides the configuration with tiny tables whose results can be calculated by hand, while
 * the others build a player from JSON and rely on the client's own hero tables. Tests of red
 * points run the host before reading them, because the points follow the data with a delay.
 */
namespace Movra.Game.Tests.Heroes;

public sealed class HeroRuleTests : GameTest
{
    [Theory]
    [InlineData("""{"lv":0}""", 10, 2)] // A power of 2.5 is rounded to the even number.
    [InlineData("""{}""", 14, 4)] // A power of 3.5 is rounded to the even number.
    [InlineData("""{"lv":2}""", 26, 6)]
    [InlineData("""{"lv":2,"star":2}""", 10, 2)]
    [InlineData("""{"quality":2}""", 10, 2)] // Negative growth counts as 0.
    [InlineData("""{"guard_hero_effect":{"attack":6,"fury":0.5}}""", 20, 10)]
    [InlineData("""{"military":{"pos_1":{"id":"E","unid":"1","exp":99}}}""", 16, 4)]
    [InlineData("""{"military":{"pos_1":{"id":"E","unid":"1","exp":100},"pos_2":{"id":"E","unid":"2","exp":900}}}""",
        26, 6)]
    public void Attributes_and_power_are_calculated_from_a_heros_data(string heroData, float attack, int power)
    {
        // Base attack is 10 and growth at level 1 adds 4, which gives 14. There is no growth entry
        // for star 2, so that case stays at 10.
        Files.Add("config/hero.json",
            """{"H1":{"cp":{"attack":10},"grow_up":{"1":{"attack":4}},"rare_grow_up":{"1":{"attack":-40}}}}""");
        Files.Add("config/hero_exp.json",
            """{"herolv_1":{"lv_coefficient":1},"herolv_2":{"lv_coefficient":2,"equal_coefficient":0.5}}""");
        // With 99 experience the item is still at level 0 and adds 2, so 14 + 2 = 16. At 100 it
        // reaches level 1 and adds 6. 900 adds no more than that, so two such items give 14 + 6 +
        // 6 = 26.
        Files.Add("config/hero_eq.json", """{"E":{"0":{"cp":{"attack":2}},"1":{"cost_exp":100,"cp":{"attack":6}}}}""");
        // Four attack make one power: 26 / 4 = 6.5 is rounded to 6. With the guard effect, 20 / 4
        // = 5 is raised to 10 by fury.
        Files.Add("config/property_desc.json",
            """{"attack":{"combat_power_conversion":1,"combat_power_unit":4},"fury":{"formula":1,"factor":0.5}}""");
        var hero = JsonTree.Parse(heroData)!;
        hero["id"] = "H1";

        Assert.Equal((attack, power),
            (HeroController.GetHeroProp(hero).GetFloat("n_cp.attack"), HeroController.GetHeroSword(hero)));
    }

    /// <summary>
    /// A hero with one star stops at level 20. The lower limit counts, so a lord at level 10 allows
    /// 10, and one at level 40 allows 20.
    /// </summary>
    [Theory]
    [InlineData(10, 10)]
    [InlineData(40, 20)]
    public void Experience_items_raise_a_hero_up_to_the_lords_level_or_the_next_star(int lordLevel, int maxLevel)
    {
        var playerData =
            JsonTree.Parse("""{"lord":{},"heroView":{"had":{"H1":{"id":"H1","lv":1,"star":1,"quality":1}}}}""")!;
        playerData.SetInt("lord.lv", lordLevel);
        var heroController = CreatePlayer(playerData).GetHeroController();

        Assert.Equal(HeroController.GetHeroLevelupNeedExp(maxLevel),
            heroController.GetHeroCanAddExp(heroController.GetHeroServerDataByID("H1")!));
    }

    /// <summary>
    /// A star costs ten stones. Ten H1S allow the upgrade, 7 + 3 HEROS1 offer the exchange, and 7 +
    /// 2 are one short. At level 20 the one-star hero can't level up despite plenty of HEP.
    /// </summary>
    [Theory]
    [InlineData("""{"lv":5}""", """{"HEP":0}""", "{}", "")]
    [InlineData("""{"lv":5}""", "{}", "{}", "up_lv")]
    [InlineData("""{"lv":20}""", "{}", """{"H1S":10}""", "up_star")]
    [InlineData("""{"lv":10}""", "{}", """{"H1S":7,"HEROS1":3}""", "exChang")]
    [InlineData("""{"lv":20}""", "{}", """{"H1S":7,"HEROS1":2}""", "")]
    [InlineData("""{"lv":31,"star":5}""", "{}", """{"H1S":99,"BREACH":1}""", "brech")]
    [InlineData("""{"lv":70,"star":5,"quality":4}""", "{}", """{"BREACH":99,"HEROS1":99}""", "")]
    public void Red_points_show_how_a_hero_can_be_upgraded(string heroData, string currencies, string bagItems,
        string expectedRedPoint)
    {
        var playerData = JsonTree.Parse("""
            {"lord":{"uidk":"1_1"},"maincity":{"building_list":{"1":{"build_id":"B1","build_lv":5}}},
             "user_info":{"score":{"HEP":99999,"M":99999}},"heroView":{"had":{"H1":{"id":"H1","star":1,"max_star":5,"quality":1}}}}
            """)!;
        // Hero data and currencies are merged over generous defaults, so a row names just what
        // differs. The bag is replaced as a whole.
        playerData.GetSubJsonTree("heroView.had.H1")!.Merge(JsonTree.Parse(heroData)!);
        playerData.GetSubJsonTree("user_info.score")!.Merge(JsonTree.Parse(currencies)!);
        playerData.SetSubJsonTree("bagView.item_list", JsonTree.Parse(bagItems));
        var player = CreatePlayer(playerData);

        Host.Run(1.1f);

        string[] redPointKeys = ["up_lv", "up_star", "exChang", "brech"];
        // Joins the keys of all active points, so an unexpected additional point fails the test
        // too.
        Assert.Equal(expectedRedPoint,
            string.Join(' ',
                redPointKeys.Where(redPointKey => player.GetGuideController().IsNeedHandle("hero.H1." + redPointKey))));
    }

    [Fact]
    public void An_owned_hero_can_no_longer_be_summoned()
    {
        // The stones remain in the bag after the hero is added, so the point must vanish because
        // he is owned, not for lack of stones.
        var player = CreatePlayer(JsonTree.Parse("""{"bagView":{"item_list":{"H1S":999}},"heroView":{"had":{}}}""")!);
        Host.Run(1.1f);
        Assert.True(player.GetGuideController().IsNeedHandle("hero.H1.activate"));

        player.GetHeroController().AddHeroData(JsonTree.Create("id", "H1"));
        Host.Run(0.1f);

        Assert.False(player.GetGuideController().IsNeedHandle("hero.H1.activate"));
    }

    [Fact]
    public void Winning_an_owned_hero_again_doesnt_change_him()
    {
        var heroController =
            CreatePlayer(JsonTree.Parse("""{"heroView":{"had":{"H1":{"id":"H1","lv":9}}}}""")!).GetHeroController();

        // The new data holds nothing but the id. If it replaced the existing entry, level 9 would
        // be lost.
        heroController.AddHeroData(JsonTree.Create("id", "H1"));

        Assert.Equal(9, heroController.GetHeroByID("H1")!.GetInt("level"));
    }
}
