/*
 * Checks what happens to soldiers lost in battle, how long an altar blessing lasts and what a
 * watchtower reveals. Each test starts its own game with a piece of JSON as player data, then
 * changes state in a transaction or through a named action and reads back the result. Effects that
 * need time are reached by advancing the game's clock, so the order of the steps matters.
 */
using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

public class TroopTests
{
    private const string InitialArmy = """
        {"maincity":{"building_list":{"8":{"build_id":"B38","build_lv":2}}},"wall_data":{"traps_list":{"T1":{"sum":10}}},
         "soldier_list":{"S1":{"sum":900,"curnum":900},"S6":{"sum":200,"curnum":150,"hurt":50}}}
        """;

    [Fact]
    public async Task Fallen_soldiers_fill_the_hospital_then_the_church_which_revives_them_with_water()
    {
        await using var game = await TestGame.Start(InitialArmy);
        var id = long.Parse((string)(await game.GetPlayerData())["id"]!);
        var fallen = game.InTransaction(tx =>
        {
            // T1 has only 10 traps, so 12 hits damage 10 of them. T2 isn't in the data and must
            // not cause an error.
            new Wall(tx.GetPlayer(id)).DamageTraps([("T1", 12), ("T2", 1)]);
            return tx.GetPlayer(id).LoseSoldiers([("S1", 600), ("S6", 100)], areAway: false);
        });
        // Each entry holds the id, the wounded and the dead. S6 gets its beds first although S1
        // was passed first: 50 earlier wounded + 100 + 50 make 200, and the other 550 of S1 die.
        Assert.Equal([("S6", 100, 0), ("S1", 50, 550)], fallen);
        // The wounded still count in sum: 900 - 550 = 350, but curnum is 900 - 600 = 300.
        Assert.Equal(
            (350, 300), (await game.GetNumber("soldier_list.S1.sum"), await game.GetNumber("soldier_list.S1.curnum")));
        Assert.Equal((400, 10),
            (await game.GetNumber("churchView.soul_list.S1"), await game.GetNumber("wall_data.traps_list.T1.hurt")));

        game.Advance(630);
        Assert.Equal(
            "church_lack_HolyWater", await game.CallForCode("ChurchAction.Survive", ("list", """{"S1":21}""")));
        // All fallen S6 found a bed, so the church has none to revive.
        Assert.Equal(
            "msg_impossible_upgrade", await game.CallForCode("ChurchAction.Survive", ("list", """{"S6":1}""")));
        var revived = await game.CallOk("ChurchAction.Survive", ("list", """{"S1":20}"""));
        Assert.Equal((0, 320), ((int)revived["water"]!, (int)revived["soldier_list"]!["S1"]!["curnum"]!));
        game.Advance(30);
        Assert.Equal(2, await game.GetNumber("churchView.water"));
        game.Advance(86400);
        // The church still holds 400 - 20 = 380, so this empties it and the next call finds
        // nobody. At 2 water in 30 seconds a day would bring 5760, but the amount stops at 1000.
        Assert.Equal(1000, (int)(await game.CallOk("ChurchAction.Disband", ("id", "S1"), ("num", 380)))["water"]!);
        Assert.Equal(
            "msg_impossible_upgrade", await game.CallForCode("ChurchAction.Disband", ("id", "S1"), ("num", 1)));
    }

    [Fact]
    public async Task A_blessing_at_the_altar_lasts_a_day()
    {
        await using var game = await TestGame.Start(
            """{"maincity":{"building_list":{"22":{"build_id":"B16","build_lv":10}}}}""");
        var id = long.Parse((string)(await game.GetPlayerData())["id"]!);
        game.InTransaction(tx => AltarFeature.Bless(tx.GetPlayer(id)));
        Assert.Equal(86400, (long)(await game.CallOk("BuildingAction.altarView"))["endTime"]! - game.Now);
        Assert.Equal(0.05, (await game.GetPlayerData()).Double("update_buff.10_atk_a"), 4);
        game.Advance(86401);
        Assert.Equal(0, (await game.GetPlayerData()).Double("update_buff.10_atk_a"), 4);
    }

    /// <summary>
    /// Level 8 rounds 5123 up to thousands and level 27 to hundreds. Levels 1 and 30 both return
    /// the number unchanged.
    /// </summary>
    [Theory]
    [InlineData(1, "end_time", 5123)]
    [InlineData(8, "end_time name soldier_type", 6000)]
    [InlineData(27, "end_time name soldier_type", 5200)]
    [InlineData(30, "end_time name soldier_type hero", 5123)]
    public async Task A_higher_watchtower_reveals_more_facts_and_better_estimates(int level, string visibleFacts,
        long estimate)
    {
        // The spaces keep the closing braces of the JSON apart from those that end the
        // interpolation.
        await using var game = await TestGame.Start(
            $$"""{"maincity":{"building_list":{"3":{"build_lv":{{level}} } } } }""");
        var id = long.Parse((string)(await game.GetPlayerData())["id"]!);
        var marchFacts = new JsonObject { ["end_time"] = 1, ["name"] = "Morcant", ["soldier_type"] = 1, ["hero"] = 1 };
        Assert.Equal(visibleFacts.Split(' '),
            game.InTransaction(tx => new Watchtower(tx.GetPlayer(id)).GetVisibleFacts(marchFacts))
                .Select(fact => fact.Key));
        Assert.Equal(estimate, game.InTransaction(tx => new Watchtower(tx.GetPlayer(id)).Estimate(5123)));
    }
}
