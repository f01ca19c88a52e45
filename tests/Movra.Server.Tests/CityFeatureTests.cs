/*
 * Covers the smaller features of the city: the castle offer, traps, the burning wall, the shelter,
 * alchemy and the boat. The tests set up a player from JSON, send the actions a client would send,
 * and move the clock to the end of a process with Advance. Many of them repeat a request that has
 * already succeeded, to show that it works only once. Where a reply contains an end time, the test
 * waits for exactly that moment instead of assuming a duration.
 */
namespace Movra.Server.Tests;

public class CityFeatureTests
{
    [Fact]
    public async Task The_offer_for_a_castle_level_begins_when_the_upgrade_ends()
    {
        await using var game = await TestGame.Start(
            """{"maincity":{"building_list":{"1":{"build_lv":2},"2":{"build_lv":2}}}}""");
        var upgrade = await game.CallOk("BuildingAction.buildingUpgrade", ("build_idu", 1), ("queue", 1));
        Assert.Equal(0, await game.GetNumber("kingdomSale.last_time"));
        // Moves to the very second in which the upgrade ends. The offer then still has its full
        // duration, so its time runs from the end of the upgrade and not from the start.
        game.Advance((long)upgrade["end_time"]! - game.Now);
        Assert.Equal(TestGame.Table("payment_pc_h5")["2701"]!["duration_time"]!.GetValue<int>(),
            await game.GetNumber("kingdomSale.last_time"));
    }

    [Fact]
    public async Task Traps_are_built_repaired_and_destroyed_within_the_walls_capacity()
    {
        await using var game = await TestGame.Start("""{"wall_data":{"traps_list":{"T1":{"sum":10,"hurt":5}}}}""");
        // The wall can't take 36 more traps, while the 20 requested below fit.
        Assert.Equal(
            "msg_code_109", await game
                .CallForCode("BuildingAction.trainTraps", ("id", "T1"), ("num", 36), ("quick", 0)));
        Assert.Equal("msg_impossible_upgrade",
            await game.CallForCode("BuildingAction.trainTraps", ("id", "T4"), ("num", 1), ("quick", 0)));
        var wood = await game.GetNumber("user_info.score.W");
        var training = await game.CallOk("BuildingAction.trainTraps", ("id", "T1"), ("num", 20), ("quick", 0));
        var refused = await game.Client.Call("BuildingAction.trainTraps", ("id", "T1"), ("num", 1), ("quick", 0));
        // A refusal because of a running job also tells when that job ends, and it must be the end
        // time of the first request.
        Assert.Equal(("Maincity_193", (long)training["train_data"]!["end_time"]!),
            ((string?)refused["msg"], (long)refused["info"]!["end_time"]!));
        await game.CallOk("BuildingAction.cancelTrainTraps");
        // Cancelling returns the full price, so the wood is back at the amount before the
        // training.
        Assert.Equal(wood, await game.GetNumber("user_info.score.W"));

        var repair = await game.CallOk("BuildingAction.trapsRepair", ("traps_list", """{"T1":3}"""), ("quick", 0));
        game.Advance((long)repair["repair_data"]!["end_time"]! - game.Now);
        await game.CallOk("BuildingAction.delRepairTraps", ("id", "T1"), ("num", 9));
        var wall = (await game.CallOk("BuildingAction.wallView"))["wall_data"]!;
        // Intact and hurt traps are counted separately. Repairing 3 gives 10 + 3 intact and leaves
        // 2 hurt, and the request to remove 9 takes just those 2.
        Assert.Equal((13, 0), ((int)wall["traps_list"]!["T1"]!["sum"]!, (int)wall["traps_list"]!["T1"]!["hurt"]!));
    }

    [Fact]
    public async Task A_burning_wall_loses_durability_until_the_fire_is_out()
    {
        await using var game = await TestGame.Start("""
            {"bagView":{"item_list":{"FIRE_SAND":2,"WALLHP1":1}},
             "wall_data":{"wall_info":{"max_hp":1500,"hp":1500,"fire_type":2,"fire_time":1772452800,"fire_end_time":1772453400}}}
            """);
        game.Advance(100);
        // The fire costs 2 points a second here, so 100 seconds take 200 of the 1,500.
        Assert.Equal(1300, await game.GetNumber("wall_data.wall_info.hp"));
        await game.CallOk("ItemAction.useAllItem", ("itemId", "FIRE_SAND"), ("itemNum", 1), ("isDiamond", 2));
        // One FIRE_SAND is left in the bag, so the refusal comes from the fire being out and not
        // from a missing item.
        Assert.Equal("msg_use_failed", await game.CallForCode("ItemAction.useAllItem", ("itemId", "FIRE_SAND"),
            ("itemNum", 1), ("isDiamond", 2)));
        game.Advance(100);
        Assert.Equal(1500, (int)(await game.CallOk("BuildingAction.wallRepair"))["hp"]!);
        // The repair has filled the wall to its maximum, so both the item and another repair are
        // refused.
        Assert.Equal("castleWall_tips1",
            await game.CallForCode("ItemAction.useAllItem", ("itemId", "WALLHP1"), ("itemNum", 1)));
        Assert.Equal("msg_code_4", await game.CallForCode("BuildingAction.wallRepair"));
    }

    [Theory]
    [InlineData(3, 3)]
    [InlineData(0, 1)]
    public async Task Hidden_soldiers_and_a_hidden_lord_return_by_themselves(int lordField, int lordState)
    {
        await using var game = await TestGame.Start("""{"soldier_list":{"S1":{"sum":20,"curnum":20}}}""");
        // With three dollar signs, only triple braces insert a value, and the single ones remain
        // JSON.
        var formation = $$$"""{"lord":{{{lordField}}},"soldier":{"S1":15}}""";
        await game.CallOk("BuildingAction.shelter", ("formation", formation), ("time_id", 1));
        Assert.NotEqual(
            "ok", await game.CallForCode("BuildingAction.shelter", ("formation", formation), ("time_id", 1)));
        Assert.Equal(15, (int)(await game.CallOk("BuildingAction.mainCityView"))["soldierCave"]!["soldier"]!["S1"]!);
        // Of 20 soldiers 15 are hidden, which leaves 5. The lord's state changes only if the
        // formation includes him, otherwise it stays at 1.
        Assert.Equal((5, lordState),
            (await game.GetNumber("soldier_list.S1.curnum"), await game.GetNumber("lord.lordState")));
        // No request calls the soldiers back. The passing of the hour alone must restore both
        // values.
        game.Advance(3600);
        Assert.Equal((20, 1), (await game.GetNumber("soldier_list.S1.curnum"), await game.GetNumber("lord.lordState")));
    }

    [Fact]
    public async Task Alchemy_turns_an_essence_into_goods_once()
    {
        await using var game = await TestGame.Start();
        Assert.Equal("Maincity_172", await game.CallForCode("BuildingAction.getAlchemy", ("pos_id", 1)));
        var start = await game.CallOk("BuildingAction.alchemyRun", ("pos_id", 1));
        game.Advance((long)start["end_time"]! - game.Now);
        var gained = (await game.CallOk("BuildingAction.getAlchemy", ("pos_id", 1)))["item_list"]!["RES_W3"]!;
        // The bag had none of these goods before, so its content must equal the reported gain.
        Assert.Equal((int)gained, await game.GetNumber("bagView.item_list.RES_W3"));
        Assert.NotEqual("ok", await game.CallForCode("BuildingAction.getAlchemy", ("pos_id", 1)));
        Assert.Single((await game.CallOk("BuildingAction.alchemyView"))["logList"]!.AsArray());
    }

    [Fact]
    public async Task The_boat_sells_each_offer_once_and_keeps_locked_offers()
    {
        // Large stocks make sure that no offer is refused for its price.
        await using var game = await TestGame.Start("""
            {"user_info":{"score":{"W":9000000,"S":9000000,"I":9000000,"R":9000000,"G":9000000}}}
            """);
        var offers = (await game.CallOk("BuildingAction.boatView"))["normal"]!.AsObject()
            .Select(offer => offer.Key).ToList();
        await game.CallOk("BuildingAction.boatShop", ("id", offers[0]));
        Assert.NotEqual("ok", await game.CallForCode("BuildingAction.boatShop", ("id", offers[0])));
        await game.CallOk("BuildingAction.boatLock", ("id", offers[1]));
        // Records a purchase of the special offer 221 directly. The last assertion shows that the
        // next boat has it on sale again.
        game.InTransaction(static tx => tx.GetPlayer(1).ServerData.Set("bought.221", 1));
        game.Advance(100_000);
        var nextBoat = await game.CallOk("BuildingAction.boatView");
        var nextOffers = nextBoat["normal"]!.AsObject();
        // The next boat has as many offers as the first, and the locked one is among them with
        // state 3.
        Assert.Equal((offers.Count, 3), (nextOffers.Count, (int)nextOffers[offers[1]]!));
        Assert.Equal(Boat.OnSale, nextBoat.Int("special.221"));
    }
}
