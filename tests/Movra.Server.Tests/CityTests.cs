/*
 * Tests the core of the city: upgrades and their costs, builders, resource fields, soldiers and
 * research, along with the requests that must be refused. Most tests start a game from a piece of
 * JSON, call a BuildingAction and compare the reply or the stored player data. Time passes only
 * through Advance, which makes end times and yields exact. Expected amounts build on the new
 * player's 50,000 wood and on the field in slot 62, which makes 2,700 wood an hour for at most ten
 * hours.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

public class CityTests
{
    /// <summary>
    /// Gives the player enough of everything, so that a refused request can't be explained by a
    /// lack of resources.
    /// </summary>
    private const string RichPlayer = """
        {"user_info":{"score":{"D":100000,"W":900000,"S":900000,"I":900000,"R":900000,"G":900000}},
         "bagView":{"item_list":{"SPDB1":3,"SPDT1":2}}}
        """;

    [Fact]
    public async Task An_upgrade_takes_time_and_then_adds_power()
    {
        await using var game = await TestGame.Start();
        var before = await game.GetPlayerData();
        var reply = await game.CallOk("BuildingAction.buildingUpgrade", ("build_idu", 1), ("queue", 1));
        // The reply already names level 2, although the upgrade has only begun. The power follows
        // when it ends.
        Assert.Equal(2, (int)reply["building"]!["build_lv"]!);
        Assert.True((int)reply["money"]!["W"]! < (int)before["user_info"]!["score"]!["W"]!);
        // Queue 1 is busy with the castle, and queue 2 can't be used until a second builder is
        // hired. Both lead to the same code.
        foreach (var queue in new[] { 1, 2 })
            Assert.Equal("msg_buildQueue_full",
                await game.CallForCode("BuildingAction.add", ("index", 64), ("build_id", "B4"), ("queue", queue)));

        // Stops one second before the end to prove that the power isn't added early. The next
        // second completes the upgrade.
        game.Advance((long)reply["end_time"]! - game.Now - 1);
        Assert.Equal((int)before["lord"]!["sword"]!, (int)(await game.GetPlayerData())["lord"]!["sword"]!);
        game.Advance(1);
        Assert.True((int)(await game.GetPlayerData())["lord"]!["sword"]! > (int)before["lord"]!["sword"]!);
        // The finished upgrade has freed queue 1. It has also raised the castle, without which
        // building 2 would be refused.
        await game.CallOk("BuildingAction.buildingUpgrade", ("build_idu", 2), ("queue", 1));
    }

    [Fact]
    public void Buildings_show_their_real_effects()
    {
        // These values are only in the column `effect_show`, so there is nothing to compare them with.
        string[] shownOnly = ["can_help_num", "help_radio", "transport_limit", "execute_time", "lock"];
        // Reports the shown values that match none of the effects or the strength of the same
        // level. Names aren't compared, only amounts: "25%" is read as 0.25, and a field's 0.75
        // per second matches a shown 2700.
        Expect.None(
            from building in TestGame.Table("building")
            from level in building.Value.Members()
            let effects =
            level.Value.At("effect").Members().Select(effect => level.Value.Double("effect." + effect.Key))
                .Append(level.Value.Double("strength")).ToList()
            from shown in level.Value.At("effect_show").Members()
            where !shownOnly.Contains(shown.Key)
            let shownText = $"{shown.Value}"
            let shownAmount =
            double.Parse(shownText.TrimEnd('%'), CultureInfo.InvariantCulture) / (shownText.EndsWith('%') ? 100 : 1)
            // The yield of a resource field is stored per second but shown per hour.
            where !effects.Exists(value =>
                Math.Abs(value - shownAmount) < 1e-6 || Math.Abs(value * 3600 - shownAmount) < 1e-6)
            select $"{building.Key}, level {level.Key}: {shown.Key} shows {shownText}");
    }

    // Without buffs, the castle's upgrade to level 2 costs 910 wood and takes 150 seconds.
    [Theory]
    [InlineData(0, 0, 0, 910, 150)]
    [InlineData(0.25, 0.2, 0, 728, 125)]
    [InlineData(0.25, 0.2, 0.5, 364, 62)]
    [InlineData(0.5, 3, 0, 606, 38)]
    [InlineData(0.3, 0.1, 0, 700, 136)]
    public async Task Buffs_reduce_costs_rounded_down_and_times_rounded_half_to_even(
        double costBuff, double speedBuff, double loginCostBuff, int wood, int seconds)
    {
        // A buff divides by 1 plus its size, and the login buff then takes its share off both cost
        // and time. So 910 / 1.25 is 728, and half of that 364. The time is 150 / 1.2 = 125, and
        // its half, 62.5, goes to the even 62, while 150 / 4 = 37.5 goes to 38. The wood would be
        // 606.67 in the fourth case and is cut to 606.
        await using var game = await TestGame.Start(FormattableString.Invariant($$$"""
            {"time_buff":{"10_spd_build_res":[{"add":{{{costBuff}}},"endTime":2000000000}],
             "10_spd_build":[{"add":{{{speedBuff}}},"endTime":2000000000}]},
             "login_buff":{"spd_build_res":{"add":{{{loginCostBuff}}},"end_time":2000000000} } }
            """));
        var reply = await game.CallOk("BuildingAction.buildingUpgrade", ("build_idu", 1), ("queue", 1));
        // The reply holds the remaining wood, so the cost is its difference from the initial
        // 50,000.
        Assert.Equal(
            (wood, seconds), (50_000 - (int)reply["money"]!["W"]!, (int)((long)reply["end_time"]! - game.Now)));
    }

    [Fact]
    public async Task Diamonds_items_and_hired_builders_save_time()
    {
        await using var game = await TestGame.Start(RichPlayer);
        // Alternates between the castle and building 2, because they have to rise together. Of the
        // seven upgrades four go to the castle, which takes it from level 1 to 5.
        foreach (var slot in new[] { 1, 2, 1, 2, 1, 2, 1 })
            await game.CallOk("BuildingAction.immediatelyBuildingUpgrade", ("build_idu", slot));
        var player = await game.GetPlayerData();
        Assert.Equal(5, (int)player["maincity"]!["building_list"]!["1"]!["build_lv"]!);
        // The castle's new levels earned 120 diamonds, and the upgrades cost at least one diamond.
        Assert.InRange((int)player["user_info"]!["score"]!["D"]!, 100_000, 100_119);

        var hiring = await game.CallOk("BuildingAction.buySecondQueue", ("item_id", "BUILD_HIRE"), ("num", 1));
        // Hiring the builder once lasts 172,800 seconds, which is two days.
        Assert.Equal(game.Now + 172800, (long)hiring["end_time"]!);
        // Uses queue 2, which works only because of the builder hired above.
        var endTime =
            (long)(await game.CallOk("BuildingAction.buildingUpgrade", ("build_idu", 2), ("queue", 2)))["end_time"]!;
        var speedUp = await game.CallOk(
            "BuildingAction.buildUseItem", ("build_idu", 2), ("item_id", "SPDB1"), ("num_item", 2), ("type", 1));
        // Two items save 60 seconds each. If less than 120 seconds were left, the upgrade ends now
        // and not in the past.
        Assert.Equal(Math.Max(game.Now, endTime - 120), (long)speedUp["end_time"]!);
        // The client subtracts used items itself. If the reply listed them too, they would be subtracted twice.
        Assert.Null(speedUp["syncItem"]);
        Assert.Equal(1, (int)(await game.GetPlayerData())["bagView"]!["item_list"]!["SPDB1"]!);
    }

    [Theory]
    [InlineData("B27", false)]
    [InlineData("B32", true)]
    public async Task Only_a_star_tower_lets_buildings_pass_level_30(string building, bool isAllowed)
    {
        // All the buildings are at level 30 and resources are plentiful, so the type of the
        // building in slot 28 alone decides the result.
        await using var game = await TestGame.Start($$$"""
            {"user_info":{"score":{"D":9000000,"W":90000000,"S":90000000,"I":90000000,"R":90000000}},
             "maincity":{"building_list":{"1":{"build_lv":30},"2":{"build_lv":30},"20":{"build_id":"B19","build_lv":30},
               "28":{"build_id":"{{{building}}}","build_lv":30} } } }
            """);
        // Uses Client.Call because the reply may be a refusal in one case and a success in the
        // other.
        var reply = await game.Client.Call("BuildingAction.buildingUpgrade", ("build_idu", 1), ("queue", 1));
        Assert.Equal(isAllowed ? "ok" : "msg_code_102", reply.Text("msg"));
    }

    [Theory]
    [InlineData("UserAction.starRating")]
    [InlineData("UserAction.starNoTips")]
    public async Task The_player_is_asked_to_rate_the_game_at_each_castle_upgrade_until_he_has_answered(string answer)
    {
        await using var game = await TestGame.Start("""
            {"user_info":{"score":{"D":9000000}},
             "maincity":{"building_list":{"1":{"build_lv":6},"2":{"build_lv":9},"20":{"build_id":"B19","build_lv":9} } } }
            """);
        // The castle goes from level 6 to 7 without a question, then to 8 and 9 with one. The
        // awaits run from left to right, so the text lists the upgrades in order. Buildings 2 and
        // 20 are at level 9 to leave room for the fourth upgrade.
        Assert.Equal("False True True", $"{await IsAsked()} {await IsAsked()} {await IsAsked()}");
        await game.CallOk(answer);
        Assert.False(await IsAsked());

        // Asking has a side effect: each call raises the castle by one level and reads the flag
        // from that reply.
        async Task<bool> IsAsked() =>
            (bool)(await game.CallOk("BuildingAction.immediatelyBuildingUpgrade", ("build_idu", 1)))["show_star"]!;
    }

    [Fact]
    public async Task The_castles_limits_include_technologies()
    {
        // Sets the castle and building 63, where soldiers are cured, to level 10 and adds two
        // technologies. The expected limits hold only if both sources are counted.
        await using var game = await TestGame.Start("""
            {"techView":{"tech":{"WARDS":5,"COMMAND":10}},"maincity":{"building_list":{"1":{"build_lv":10},"63":{"build_lv":10}}}}
            """);
        var limits = await game.CallOk("BuildingAction.mainCityBattleView");
        Assert.Equal((5500, 2400), (limits.Int("maxSoldier"), limits.Int("maxHurt")));
    }

    [Fact]
    public async Task Fields_fill_up_to_their_limit_and_are_emptied_once()
    {
        await using var game = await TestGame.Start();
        game.Advance(100);
        // Slot 62 is listed twice but must pay only once: 100 seconds at 0.75 wood make 75, not
        // 150.
        var collected = await game.CallOk("BuildingAction.win", ("build_list", "[62,62,61]"));
        Assert.Equal(75, (int)collected["build_list_win"]!["62"]!["W"]!);
        Assert.Equal(50_075, (int)collected["money"]!["W"]!);
        game.Advance(600_000);
        // In 600,000 seconds the field would make 450,000 wood, but it stops at 27,000. The second
        // call finds it empty, so the total stays at 77,075.
        Assert.Equal(77_075, (int)(await game.CallOk("BuildingAction.win", ("build_list", "[62]")))["money"]!["W"]!);
        Assert.Equal(77_075, (int)(await game.CallOk("BuildingAction.win", ("build_list", "[62]")))["money"]!["W"]!);
    }

    /// <param name="buffHours">When the player uses an item for 25 % more wood in the next 24 hours.</param>
    /// <param name="hours">When he collects the wood. The field produces 2,700 an hour, up to 27,000.</param>
    [Theory]
    [InlineData(new[] { 0 }, 30, 33_750)]
    [InlineData(new[] { 10 }, 11, 27_000)]
    [InlineData(new[] { 2 }, 4, 12_150)]
    [InlineData(new[] { 0, 2 }, 4, 13_500)]
    [InlineData(new[] { 0, 30 }, 31, 33_750)]
    public async Task A_production_buff_raises_exactly_what_is_produced_while_it_runs(
        int[] buffHours, int hours, int expectedWood)
    {
        // The limit is ten hours of production, not a fixed amount. A buff from the start thus
        // gives 10 * 3,375 = 33,750, while one used after ten hours finds the field full and adds
        // nothing. A buff used after two hours gives 2 * 2,700 + 2 * 3,375 = 12,150 after four. A
        // second item doesn't add another 25 percent, so both from the start and after two hours
        // give 4 * 3,375.
        await using var game = await TestGame.Start("""{"bagView":{"item_list":{"RESG6_R":2}}}""");
        var start = game.Now;
        foreach (var hour in buffHours)
        {
            // The hours count from the start, so the time that has already passed is subtracted
            // from each step.
            game.Advance(start + (hour * 3600) - game.Now);
            await game.CallOk("BuildingAction.useMainCityBuff", ("buffId", "RESG6_R"));
        }
        game.Advance(start + (hours * 3600) - game.Now);
        var reply = await game.CallOk("BuildingAction.win", ("build_list", "[62,62]"));
        Assert.Equal(50_000 + expectedWood, reply.Int("money.W"));
    }

    [Fact]
    public async Task Talents_raise_exactly_what_is_produced_while_they_are_in_use()
    {
        // The player begins with the page that contains the wood talents. Page 2 has none of them
        // in use.
        await using var game = await TestGame.Start(
            """{"genius":{"G_WOOD":10},"genius_page":{"current_page":1,"unlock_genius_id":3,"used_point":10}}""");
        // Until the field is full after ten hours, the talents for 40 % more wood are in use, except for two hours.
        foreach (var page in new[] { 2, 1 })
        {
            game.Advance(2 * 3600);
            await game.CallOk("LordAction.geniusPageSwitch", ("page_id", page));
        }
        // These hours run from the fourth to the twelfth, but the field is full after the tenth,
        // so only six of them count.
        game.Advance(8 * 3600);
        // Switches the talents off again before collecting. The extra wood made until then must
        // not be lost.
        await game.CallOk("LordAction.geniusPageSwitch", ("page_id", 2));
        var reply = await game.CallOk("BuildingAction.win", ("build_list", "[62]"));
        // The talents were in use for two hours before the pause and six after it, and 40 percent
        // of 2,700 is 1,080 an hour.
        Assert.Equal(50_000 + 27_000 + (8 * 1_080), reply.Int("money.W"));
    }

    /// <summary>
    /// Among the cases are negative and excessive counts, slots that don't exist, an item the
    /// player doesn't own and a list that isn't one. RichPlayer has only SPDB1 and SPDT1, so SPD1
    /// is missing.
    /// </summary>
    [Theory]
    [InlineData("add", "index=2&build_id=B2&queue=1")]
    [InlineData("add", "index=64&build_id=B7&queue=1")]
    [InlineData("add", "index=64&build_id=B1&queue=1")]
    [InlineData("add", "index=42&build_id=B8&queue=1")]
    [InlineData("add", "index=999&build_id=B3&queue=1")]
    [InlineData("buildingUpgrade", "build_idu=4&queue=1")]
    [InlineData("buildingUpgrade", "build_idu=64&queue=1")]
    [InlineData("buildingUpgrade", "build_idu=1&queue=3")]
    [InlineData("agreeDelet", "build_idu=1")]
    [InlineData("win", "build_list=all")]
    [InlineData("buySecondQueue", "item_id=BUILD_HIRE&num=-5")]
    [InlineData("buySecondQueue", "item_id=SPD1&num=1")]
    [InlineData("buildUseItem", "build_idu=1&item_id=SPD1&num_item=1&type=1")]
    [InlineData("trainSoldier", "build_idu=41&soldier_id=S1&num_soldier=-5&quick=0")]
    [InlineData("trainSoldier", "build_idu=41&soldier_id=S1&num_soldier=100000&quick=0")]
    [InlineData("trainSoldier", "build_idu=41&soldier_id=S7&num_soldier=1&quick=1")]
    [InlineData("fireSoldier", "soldier_id=S1&num_soldier=-3&type=0")]
    [InlineData("fireSoldier", "soldier_id=S1&num_soldier=3&type=1")]
    [InlineData("cureSoldier", "build_idu=63&cure_json={\"S1\":5}&type=0")]
    [InlineData("studyTech", "build_idu=61&tech_id=FARMING")]
    [InlineData("freeTech", "build_idu=61")]
    [InlineData("delBuildingTips", "build_idu=1")]
    [InlineData("cancelTrainTraps", "")]
    public async Task Impossible_requests_change_nothing(string action, string fields)
    {
        await using var game = await TestGame.Start(RichPlayer);
        // The result of the first read is dropped. If reading itself updates something, this can't
        // be mistaken for an effect of the request.
        await game.GetPlayerData();
        var before = (await game.GetPlayerData()).ToJsonString();
        // Any refusal will do here. The test below checks the exact codes.
        Assert.NotEqual("ok", await game.CallForCode("BuildingAction." + action, TestGame.Fields(fields)));
        Assert.Equal(before, (await game.GetPlayerData()).ToJsonString());
    }

    /// <summary>
    /// These requests are well formed but come too early or cost too much, so the player must be
    /// told the right reason.
    /// </summary>
    [Theory]
    [InlineData("buildingUpgrade", "build_idu=2&queue=1", "msg_code_102")]
    [InlineData("buildingUpgrade", "build_idu=1&queue=1", "msg_code_1412")]
    [InlineData("immediatelyBuildingUpgrade", "build_idu=1&queue=1", "msg_code_2")]
    [InlineData("add", "index=64&build_id=B4&queue=2", "msg_buildQueue_full")]
    [InlineData("add", "index=64&build_id=B5&queue=1", "msg_impossible_upgrade")]
    public async Task Requests_with_unmet_requirements_are_refused_with_the_reason(string action, string fields,
        string code)
    {
        // Leaves too little stone for the castle's upgrade and no diamonds for the immediate one.
        // Without this, the second and third case would succeed.
        await using var game = await TestGame.Start("""{"user_info":{"score":{"S":100,"D":0}}}""");
        await game.GetPlayerData();
        var before = (await game.GetPlayerData()).ToJsonString();
        Assert.Equal(code, await game.CallForCode("BuildingAction." + action, TestGame.Fields(fields)));
        Assert.Equal(before, (await game.GetPlayerData()).ToJsonString());
    }

    [Fact]
    public async Task Soldiers_are_trained_and_healed()
    {
        // The sum includes the hurt soldiers: 10 are ready and 10 hurt, which makes 20.
        await using var game = await TestGame.Start("""{"soldier_list":{"S1":{"sum":20,"curnum":10,"hurt":10}}}""");
        var training =
            await game.CallOk(
                "BuildingAction.trainSoldier", ("build_idu", 41), ("soldier_id", "S1"), ("num_soldier", 10),
                ("quick", 0));
        // The building already trains soldiers, so even a single one more is refused.
        Assert.Equal("msg_impossible_upgrade",
            await game.CallForCode("BuildingAction.trainSoldier", ("build_idu", 41), ("soldier_id", "S1"),
                ("num_soldier", 1), ("quick", 0)));
        // Training ends in two steps. The time has to pass, and then finishTrain must be called to
        // receive the soldiers. Before the end time that call is refused.
        Assert.NotEqual("ok", await game.CallForCode("BuildingAction.finishTrain", ("build_idu", 41)));
        game.Advance((long)training["end_time"]! - game.Now);
        await game.CallOk("BuildingAction.finishTrain", ("build_idu", 41));
        // Ten trained soldiers raise both the sum and the number of those ready.
        Assert.Equal((30, 20), CountSoldiers(await game.GetPlayerData()));

        var healing = await game.CallOk(
            "BuildingAction.cureSoldier", ("build_idu", 63), ("cure_json", """{"S1":4}"""), ("type", 0));
        // With type 1, hurt soldiers are dismissed. This is refused while the building is healing,
        // and accepted after finishCure.
        Assert.NotEqual("ok",
            await game.CallForCode(
                "BuildingAction.fireSoldier", ("soldier_id", "S1"), ("num_soldier", 1), ("type", 1)));
        game.Advance((long)healing["end_time"]! - game.Now);
        await game.CallOk("BuildingAction.finishCure", ("build_idu", 63));
        // Healing moves 4 soldiers from hurt to ready and leaves the sum at 30.
        Assert.Equal((30, 24), CountSoldiers(await game.GetPlayerData()));
        await game.CallOk("BuildingAction.fireSoldier", ("soldier_id", "S1"), ("num_soldier", 6), ("type", 1));
        // Dismissing the 6 soldiers who are still hurt lowers only the sum, so now all 24 are
        // ready.
        Assert.Equal((24, 24), CountSoldiers(await game.GetPlayerData()));

        // Returns the sum first and the ready soldiers second, the order used in the assertions
        // above.
        static (int, int) CountSoldiers(JsonNode player) =>
            ((int)player["soldier_list"]!["S1"]!["sum"]!, (int)player["soldier_list"]!["S1"]!["curnum"]!);
    }

    [Fact]
    public async Task Research_takes_effect_when_it_is_done()
    {
        // Places a B19 in slot 20, the building that the research requests refer to.
        await using var game = await TestGame.Start("""
            {"maincity":{"building_list":{"20":{"build_id":"B19","build_lv":1,"start_time":0}}}}
            """);
        var research = await game.CallOk("BuildingAction.studyTech", ("build_idu", 20), ("tech_id", "FARMING"));
        // A building handles one research at a time, so a second technology is refused until the
        // first is done.
        Assert.NotEqual(
            "ok", await game.CallForCode("BuildingAction.studyTech", ("build_idu", 20), ("tech_id", "FORESTRY")));
        // The buff must not exist before the end. Unlike training, research needs no closing
        // request: after the end time, reading the player data is enough to find it.
        Assert.Null((await game.GetPlayerData())["update_buff"]!["10_R_yield"]);
        game.Advance((long)research["end_time"]! - game.Now);
        // Compares to four decimal places, because the buff is a floating-point number.
        Assert.Equal(0.02, (double)(await game.GetPlayerData())["update_buff"]!["10_R_yield"]!, 4);
    }
}
