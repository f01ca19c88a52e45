/*
 * Checks what items do when they are used, bought, opened or combined, by sending requests to a
 * freshly started test game. The tests put the items they need into the bag through the starting
 * JSON, make the calls, and then compare numbers read by path from the player's data, or fields of
 * the reply. Expected values are mostly differences from a value read beforehand, so that reading
 * has to stay ahead of the call. Refused requests are checked too, with what they leave in the
 * bag.
 */
namespace Movra.Server.Tests;

public class ItemTests
{
    /// <summary>
    /// The last value is the change of the number at the path, not its final value. Three RES_W2
    /// give 15,000, thus 5,000 each; eight CSL1_1 become two CSL1_2, thus four for one; buying two
    /// SPD3 costs 24, so the gain is negative.
    /// </summary>
    [Theory]
    [InlineData("ItemAction.useAllItem", "itemId=RES_W2&itemNum=3", "user_info.score.W", 15_000)]
    [InlineData("ItemAction.useAllItem", "itemId=RESUP1&itemNum=1", "user_info.score.I", 2_000)]
    [InlineData("ItemAction.useAllItem", "itemId=EN2&itemNum=2", "a_power", 100)]
    [InlineData("ItemAction.useAllItem", "itemId=LEXP2&itemNum=1", "lord.exp", 500)]
    [InlineData("ItemAction.useAllItem", "itemId=WATER1&itemNum=1", "churchView.water", 100)]
    [InlineData("FeedAction.addVipPoint", "item_id=VIPS2&num=2", "user_info.vip_score", 200)]
    [InlineData("FeedAction.addVipPoint", "item_id=VIPS2&num=2", "user_info.vip_lv", 2)]
    [InlineData("LordAction.addLordStamina", "item_id=PW1&item_num=2&type=0", "stamina", 60)]
    [InlineData("ShopAction.buy", "item_id=SPD3&item_num=2", "user_info.score.D", -24)]
    [InlineData("GemAction.crystalCompose", "bef=CSL1_1&num=8", "bagView.item_list.CSL1_2", 2)]
    [InlineData("UserAction.starRating", "", "user_info.score.D", 50)]
    public async Task Items_have_their_effects(string method, string fields, string path, int gain)
    {
        // The bag holds just the amounts that the rows use up, so a row with a larger amount needs
        // a larger stock here.
        await using var game = await TestGame.Start("""
            {"bagView":{"item_list":{"RES_W2":3,"RESUP1":1,"EN2":2,"LEXP2":1,"WATER1":1,"VIPS2":2,"PW1":2,"CSL1_1":8}}}
            """);
        var before = await game.GetNumber(path);
        await game.CallOk(method, TestGame.Fields(fields));
        Assert.Equal(before + gain, await game.GetNumber(path));
    }

    [Theory]
    [InlineData("FeedAction.addVipPoint", "item_id=VIPS2&num=9", "VIPS2", "msg_code_118")]
    [InlineData("LadyAction.Give", "id=MM1&item_id=GOLD_RING&item_num=9", "GOLD_RING", "lover_closest")]
    public async Task Only_as_many_items_are_used_as_are_needed_to_reach_the_limit(
        string method, string fields, string item, string errorCode)
    {
        // The limits are read from the game's tables, so the test still starts just below them if
        // the tables change.
        var (vipPoints, closeness) = (TestGame.Table("payment_vip_effect").Long("15.need_score"),
            TestGame.Table("girls").Long("MM1.intimacy_limit"));
        // The VIP score starts 250 points short and a VIPS2 gives 100, so three are used; the 25
        // points of closeness that are missing take three rings as well. In this kind of string a
        // run of three braces encloses an expression, so the spaces between the closing braces of
        // the JSON have to stay.
        await using var game = await TestGame.Start($$$"""
            {"user_info":{"vip_lv":14,"vip_score":{{{vipPoints - 250}}}},"ladyInfo":{"PYList":{"MM1":{"Love":1,"D2":{{{closeness - 25}}}} } },
             "bagView":{"item_list":{"VIPS2":9,"GOLD_RING":9} } }
            """, "late");
        await game.CallOk(method, TestGame.Fields(fields));
        // At the limit the same request is refused and uses nothing, so 9 - 3 = 6 items are left
        // after both calls.
        Assert.Equal(errorCode, await game.CallForCode(method, TestGame.Fields(fields)));
        Assert.Equal(6, await game.GetNumber("bagView.item_list." + item));
    }

    [Fact]
    public async Task Boxes_contain_what_the_reply_lists_and_missing_items_change_nothing()
    {
        await using var game = await TestGame.Start("""{"bagView":{"item_list":{"D_BOX":5,"RES_W1":2,"STONE1":9}}}""");
        var before = await game.GetNumber("user_info.score.D");
        var reply = await game.CallOk("ItemAction.openbag", ("item_id", "D_BOX"), ("item_num", 5));
        // What a box holds isn't fixed here, so the expected balance is taken from the reply
        // itself.
        Assert.Equal(before + (int)reply["reward_list"]!["D"]!, await game.GetNumber("user_info.score.D"));
        Assert.Equal(0, await game.GetNumber("bagView.item_list.D_BOX"));
        Assert.Null(reply["syncItem"]);
        // Nine STONE1 are in the bag, so this refusal can't come from a lack of items.
        Assert.Equal(
            "msg_use_failed", await game.CallForCode("ItemAction.openbag", ("item_id", "STONE1"), ("item_num", 9)));

        // The refusal still reports the true stock of 2, by which a client with a wrong count can
        // correct itself.
        var refused = await game.Client.Call("ItemAction.useAllItem", ("itemId", "RES_W1"), ("itemNum", 3));
        Assert.Equal(("no_enough_item", 2), ((string?)refused["msg"], (int)refused["info"]!["syncItem"]![0]!["num"]!));
        Assert.Equal(2, await game.GetNumber("bagView.item_list.RES_W1"));

        // The used item must be the first entry of "syncItem", because clients recognise it by its position.
        reply = await game.CallOk("ItemAction.useAllItem", ("itemId", "RES_W1"), ("itemNum", 2));
        Assert.Equal(
            ["RES_W1:-2", "W:2000"], reply["syncItem"]!.AsArray().Select(item => $"{item!["itemId"]}:{item["diff"]}"));
    }

    /// <summary>
    /// Each row starts one kind of work, names the target under which it is sped up, and gives the
    /// matching item.
    /// </summary>
    [Theory]
    [InlineData("BuildingAction.trainSoldier", "build_idu=41&soldier_id=S1&num_soldier=30&quick=0", "41", "SPDT2")]
    [InlineData("BuildingAction.cureSoldier", "build_idu=63&cure_json={\"S1\":150}&type=0", "63", "SPDH2")]
    [InlineData("BuildingAction.studyTech", "build_idu=20&tech_id=FARMING", "20", "SPDR2")]
    [InlineData("BuildingAction.trainTraps", "id=T1&num=40&quick=0", "train", "SPDP2")]
    [InlineData("BuildingAction.trapsRepair", "traps_list={\"T1\":200}&quick=0", "repair", "SPDW2")]
    [InlineData("BuildingAction.wallRepair", "", "2", "SPDW2")]
    public async Task Speed_up_items_shorten_only_the_kind_of_work_that_they_are_for(string method, string fields,
        string target,
        string item)
    {
        // The work needs something to act on: 150 hurt soldiers to cure, 200 damaged traps to
        // repair and a building in slot 20 for the study.
        await using var game = await TestGame.Start("""
            {"maincity":{"building_list":{"2":{"build_lv":5},"20":{"build_id":"B19","build_lv":1}}},
             "soldier_list":{"S1":{"sum":150,"curnum":0,"hurt":150}},
             "wall_data":{"traps_list":{"T1":{"hurt":200}}},
             "bagView":{"item_list":{"SPDT2":2,"SPDH2":2,"SPDR2":2,"SPDP2":2,"SPDW2":2,"SPDB1":1}}}
            """);
        var startReply = await game.CallOk(method, TestGame.Fields(fields));
        // The replies keep the end time in different places. A missing key yields null, so the
        // chain goes on to the next place, and last to the record named after the target, such as
        // "41_data".
        var endTime =
            (long)(startReply["end_time"] ?? startReply["repair_time"] ?? startReply[target + "_data"]!["end_time"])!;
        // One SPDB1 is in the bag, so it is refused because of its kind and not because it is
        // missing.
        Assert.Equal("msg_use_failed",
            await game.CallForCode(
                "ItemAction.useAllItem", ("itemId", "SPDB1"), ("itemNum", 1), ("isDiamond", 2), ("object", target)));
        var reply = await game.CallOk(
            "ItemAction.useAllItem", ("itemId", item), ("itemNum", 1), ("isDiamond", 2), ("object", target));
        // One item takes off 300 seconds, but the end never falls before the present: work with
        // 200 seconds left ends now.
        Assert.Equal(Math.Max(game.Now, endTime - 300), (long)reply["extra"]!["endTime"]!);
    }

    [Fact]
    public async Task A_city_buff_replaces_an_incompatible_one()
    {
        await using var game = await TestGame.Start("""
            {"bagView":{"item_list":{"SHIELD_8":1,"SHIELD_24":1,"ARMYATK_24":1,"ARMYDEF_24":1}}}
            """);
        // The order matters: SHIELD_24 has to push out SHIELD_8, and ARMYDEF_24 has to push out
        // ARMYATK_24.
        foreach (var item in new[] { "SHIELD_8", "ARMYATK_24", "SHIELD_24", "ARMYDEF_24" })
            await game.CallOk("BuildingAction.useMainCityBuff", ("buffId", item));
        var view = await game.CallOk("BuildingAction.mainCityView");
        Assert.Equal(["SHIELD_24", "ARMYDEF_24"], view["buff_info"]!.AsObject().Select(buff => buff.Key));
        var timedBuffs = (await game.GetPlayerData())["time_buff"]!;
        Assert.Null(timedBuffs["10_atk_a"]);
        // The new shield lasts 24 hours from now; the 8 hours of the replaced one aren't added.
        Assert.Equal(game.Now + 86400, (long)timedBuffs["10_shield"]![0]!["endTime"]!);
        // The clock stops exactly at the end time, so a buff must already be gone in that second.
        game.Advance(86400);
        Assert.Empty((await game.CallOk("BuildingAction.mainCityView"))["buff_info"]!.AsObject());
    }
}
