/*
 * Raises heroes and their equipment through the client's screens and compares the outcome with the
 * server's data or with worked amounts. The player data given to the base class sets the stocks
 * from which expected balances derive, such as 5000 D and 9000 M. A typical test clicks through a
 * screen, waits until the answer has reached the client's data and then checks it. Where the
 * screens can't cause a situation, a test changes the player in a server transaction or writes to
 * the client's data directly.
 */
using Movra.Engine.Widgets;
using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.Heroes;

public sealed class HeroGrowthTests() : PlayerTest("""
    {"maincity":{"building_list":{"1":{"build_lv":12}}},"user_info":{"score":{"D":5000,"M":9000}},"lord":{"lv":20},
     "heroView":{"had":{"H21":{"star":3}}},
     "bagView":{"item_list":{"H21S":40,"BREACH":10,"EQEXP1":9,"HEXP1":9},
                "hero_equip_new":{"a":{"id":"HEQ1_1","num":1,"exp":30},"b":{"id":"HEQ1_1_3","num":1,"exp":30}}}}
    """)
{
    /// <summary>
    /// Looked up again at each access, so conditions polled by WaitFor read the hero's present
    /// state and not one from before a request.
    /// </summary>
    private JsonTree Hero => Player.GetHeroController().GetHeroByID("H21")!;

    [Fact]
    public void A_player_upgrades_and_equips_a_hero()
    {
        UIHero.Show("H21", null, true);
        Click(Screen("HeroUI"), "btn_soul");
        // The first click must fail with this message and leave the hero at three stars. The fault
        // has to be used up by then, since the loop's first click is expected to reach star 4.
        Faults.AddHttpFault("HeroAction.lvUpStar", new Fault.ErrorCode("msg_impossible_check"));
        Click(Screen("HeroUpgradeStarUI"), "UpgradeBtn");
        WaitForMessage("msg_impossible_check");
        for (var star = 4; star <= 5; star++)
        {
            Click(Screen("HeroUpgradeStarUI"), "UpgradeBtn");
            WaitFor(() => Hero.GetInt("star") == star);
        }
        Click(Screen("HeroQualityBreachUI"), "OnceBreachBtn");
        Assert.Equal("10/100", Screen("HeroQualityBreachUI").xLabel("Progress").Text);
        Click(Screen("HeroQualityBreachUI"), "AutoBreachBtn");
        // Automatic breaching can stop with full progress at quality 1, where a final click on
        // BreachBtn is needed, or with quality 2 already reached. The test accepts both, and lets
        // the screen settle before it decides.
        WaitFor(() => Hero.GetInt("brech") == 100 || Hero.GetInt("quality") == 2);
        Host.Run(3);
        if (Hero.GetInt("quality") == 1)
            Click(Screen("HeroQualityBreachUI"), "BreachBtn");
        Click(Screen("HeroQualityUpgradeUI"), "Close");

        Click(Screen("HeroUI").xSubObject("HeroNeedItems").Children[0]);
        Click(Screen("EquipListUI").xSubObject("equipList/0").Need("button"));
        WaitFor(() => !IsOpen("EquipListUI"));
        Click(Screen("HeroUI").xSubObject("HeroNeedItems").Children[0]);
        Click(Screen("EquipInfoUI"), "EnhantBtn");
        Click(Screen("EnhanceEquipUI"), "AutoBtn");
        // The price follows the slash in the label. It is read before ChangeBtn spends the money,
        // to be compared with the loss at the end.
        var price = Markup.Strip(Screen("EnhanceEquipUI").xLabel("condition").Text).Split('/')[1];
        Click(Screen("EnhanceEquipUI"), "ChangeBtn");
        WaitForMessage("success");

        var (equipment, serverData) = (HeroController.GetHeroEquip("H21", 1)!, Request("IndexAction.run").res);
        // The player started with 9000 M, so the amount missing now must be exactly the price
        // shown. Any other cost in M on the way would break this check.
        Assert.Equal(("HEQ1_1_3", 1, price),
            (equipment.GetString("id"), HeroController.GetHeroEquipLv(equipment), $"{9000 - GetOwnedCount("M")}"));
        // Reaching quality 2 takes the hero from five stars back to one. His power on the client
        // must equal the one in a fresh answer from the server.
        Assert.Equal((2, 1, serverData.GetInt("heroView.had.H21.sword")),
            (Hero.GetInt("quality"), Hero.GetInt("star"), Hero.GetInt("sword")));
    }

    [Fact]
    public void The_amount_of_material_for_strengthening_equipment_can_be_chosen()
    {
        // Writes the worn item into the client's data alone, which is enough here because the
        // strengthening is never submitted.
        Player.GetPropController().SetSubJsonTree(
            "heroView.had.H21.military.pos_1", JsonTree.Create("unid", "worn", "id", "HEQ1_1_3", "exp", 0));
        UIEnhanceEquip.Show("H21", 1);

        Click(Material().Need("view_box"));
        Click(Screen("SelectItemsUI"), "Add");
        // An army brings silver home.
        Player.GetPropController().SetInt("user_info.score.M", 9500);
        // Lets the client react to the new silver while the dialog is open. The chosen amount must
        // survive this, so two of the nine items stay selected.
        Host.Run(0.1f);
        Click(Screen("SelectItemsUI"), "use");
        Assert.Equal("2/9", Material().GetWidget<Label>("MidLbl").Text);

        // Takes the choice back to nothing, after which the label shows just the nine owned items,
        // without a chosen amount.
        Click(Material().Need("reduce"));
        Click(Screen("SelectItemsUI"), "Reduce");
        Click(Screen("SelectItemsUI"), "Reduce");
        Click(Screen("SelectItemsUI"), "use");
        Assert.Equal("9", Material().GetWidget<Label>("MidLbl").Text);

        SceneObject Material() => Screen("EnhanceEquipUI").xSubObject("equip_list/EQEXP1");
    }

    [Fact]
    public void Red_points_for_upgrades_depend_on_the_players_silver()
    {
        var redPointController = Player.GetGuideController();
        Player.GetPropController().SetSubJsonTree(
            "heroView.had.H21.military.pos_1", JsonTree.Create("unid", "worn", "id", "HEQ1_1_3", "exp", 0));
        // Going to 0 shows that the red points disappear, and returning to 9000 that they come
        // back without reopening anything.
        foreach (var silver in (int[])[9000, 0, 9000])
        {
            Player.GetPropController().SetInt("user_info.score.M", silver);
            Host.Run(0.1f);
            Assert.Equal(
                (silver > 0, silver > 0),
                (redPointController.IsNeedHandle("hero.H21.up_lv"),
                    redPointController.IsNeedHandle("strength_hero.H21.strength.1")));
        }
    }

    [Fact]
    public void Automatic_breaching_ends_even_if_the_heros_screen_is_not_open()
    {
        // The breach screen is shown directly, without HeroUI beneath it, so the automatic run
        // must finish by itself in one of two ways: the upgrade screen opens or BreachBtn appears.
        var screen = PrepareBreach();

        Click(screen, "AutoBreachBtn");

        WaitFor(() => IsOpen("HeroQualityUpgradeUI") || screen.xSubObject("BreachBtn").ActiveSelf);
    }

    [Fact]
    public void Automatic_breaching_uses_crystals_that_arrive_while_the_page_is_open()
    {
        // Removes all ten crystals, so that the first click runs into the shortage. Waiting for
        // each new count before clicking ensures that the client already knows it.
        InTransaction(static tx => tx.GetPlayer(1).ChangeGoods("BREACH", -10));
        var screen = PrepareBreach();
        WaitFor(() => GetOwnedCount("BREACH") == 0);
        Click(screen, "AutoBreachBtn");
        WaitForMessage(Shortage.GetNotEnoughMessage("BREACH"));
        InTransaction(static tx => tx.GetPlayer(1).ChangeGoods("BREACH", 5));
        WaitFor(() => GetOwnedCount("BREACH") == 5);

        Click(screen, "AutoBreachBtn");

        WaitFor(() => Hero.GetInt("brech") > 0);
    }

    /// <summary>
    /// Level 0 takes 100 experience at 1 each, and the next level costs 2 each. From 30, adding 100
    /// therefore costs 70 * 1 + 30 * 2 = 130 and leaves 30 in level 1. In the last row level 5 is
    /// the end, so the price is 300 although 9999 is offered.
    /// </summary>
    [Theory]
    [InlineData(0, 5, 0, 5, 5)]
    [InlineData(30, 70, 1, 0, 70)]
    [InlineData(30, 100, 1, 30, 130)]
    [InlineData(5400, 9999, 5, 2500, 300)]
    public void Equipment_experience_is_priced_by_level_and_not_charged_beyond_the_maximum(int exp, int addedExp,
        int level, int expInLevel, int price)
    {
        var preview = EquipExpPreview.Calculate(JsonTree.Create("unid", "x", "id", "HEQ1_1", "exp", exp), addedExp);

        Assert.Equal((level, expInLevel, price), (preview.Level, preview.Exp, preview.Money));
    }

    [Fact]
    public void Distributed_experience_is_sent_once_when_the_screen_closes()
    {
        // Two items are handed out with three taps, so the third must add nothing. The stock stays
        // at 9 until closing the screen sends the choice, then drops to 9 - 2 = 7.
        UIAddHeroListExp.Show(JsonTree.Create("id", "HEXP1", "count", 2));
        for (var tap = 0; tap < 3; tap++)
            Click(Screen("AddHeroListExpUI"), "list/0");
        Assert.Equal(9, GetOwnedCount("HEXP1"));

        Click(Screen("AddHeroListExpUI"), "Close");

        WaitFor(() => GetOwnedCount("HEXP1") == 7);
        Assert.Equal(Request("IndexAction.run").res.GetInt("heroView.had.H21.exp"), Hero.GetInt("exp"));
    }

    [Fact]
    public void Soul_stones_cost_the_price_shown_and_become_more_expensive()
    {
        UIStoneStoreShop.Show();
        var shop = Screen("StoneStoreShopUI");
        // Price and item are noted before the purchase, because the label shows a higher price
        // afterwards. One purchase yields five stones.
        var (price, stoneId) = (int.Parse(shop.xLabel("diamon").Text), shop.xWidget<XZubViewBox>("zubVb").m_itemId);
        var ownedBefore = GetOwnedCount(stoneId);

        Click(shop, "buy_btn");
        AgreeToPrice();
        WaitForMessage("word_PS");

        Assert.Equal((5000 - price, ownedBefore + 5), (GetOwnedCount("D"), GetOwnedCount(stoneId)));
        Assert.True(int.Parse(shop.xLabel("diamon").Text) > price);
    }

    /// <summary>
    /// Brings H21 from three stars to five through the controller, then opens the breach screen.
    /// Each star is awaited before the next is requested.
    /// </summary>
    private XUI PrepareBreach()
    {
        foreach (var star in (int[])[4, 5])
        {
            Player.GetHeroController().LvUpStar("H21", null);
            WaitFor(() => Hero.GetInt("star") == star);
        }
        UIHeroQualityBreach.Show("H21", null, false);
        return Screen("HeroQualityBreachUI");
    }
}
