using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

/// <summary>
/// Tests what captors and prisoners can do. In most tests, the first player has captured the second player's lord.
/// </summary>
public class PrisonTests
{
    private const int Day = 86400;
    private const int NormalState = 1, DeadState = 4, PrisonState = 5;

    [Fact]
    public async Task A_ransom_goes_from_the_prisoner_to_the_captor_once()
    {
        await using var game = await TestGame.Start();
        using var prisoner = await AddPrisoner(game, stage: 1);
        Assert.Equal("2", (string?)(await game.CallOk("WorldwarAction.prisonView"))["jailList"]![0]!["uid"]);
        Assert.Equal(700, (int)(await prisoner.CallOk("WorldwarAction.prisonReward", ("num", 700)))["num"]!);
        await game.CallOk("WorldwarAction.prisonRansom", ("uid", 2), ("num", 60_000));
        Assert.Equal("msg_code_1412", (string?)(await prisoner.Call("WorldwarAction.prisonGiveRansom"))["msg"]);

        await game.CallOk("WorldwarAction.prisonRansom", ("uid", 2), ("num", 8000));
        Assert.Equal(42_000, (int)(await prisoner.CallOk("WorldwarAction.prisonGiveRansom"))["money"]!["G"]!);
        Assert.NotEqual("ok", (string?)(await prisoner.Call("WorldwarAction.prisonGiveRansom"))["msg"]);
        Assert.Equal("prison_he_is_gone", await game.CallForCode("WorldwarAction.prisonRelease", ("uid", 2)));
        Assert.Equal((58_000, 0, NormalState),
            (await game.GetNumber("user_info.score.G"), await game.GetNumber("jail_num"),
                await GetLordState(prisoner)));
    }

    [Theory]
    [InlineData(true, "report_offer", "report_ransomed")]
    [InlineData(false, "report_ransom", "report_ransomed")]
    public async Task An_offer_that_covers_the_ransom_frees_the_lord_whichever_comes_first(bool isOfferFirst,
        params string[] reportKeys)
    {
        await using var game = await TestGame.Start();
        using var prisoner = await AddPrisoner(game, stage: 1);
        if (isOfferFirst)
            await prisoner.CallOk("WorldwarAction.prisonReward", ("num", 700));
        await game.CallOk("WorldwarAction.prisonRansom", ("uid", 2), ("num", 700));
        if (!isOfferFirst)
            await prisoner.CallOk("WorldwarAction.prisonReward", ("num", 900));
        Assert.Equal((50_700, 0, NormalState),
            (await game.GetNumber("user_info.score.G"), await game.GetNumber("jail_num"),
                await GetLordState(prisoner)));
        Assert.Equal(reportKeys, GetReportKeys(game));
    }

    [Fact]
    public async Task An_NPC_captor_demands_a_ransom_that_can_be_paid()
    {
        await using var game = await TestGame.Start(startingState: "mid");
        var gold = game.InTransaction(tx =>
        {
            new Prison(tx.GetPlayer(Lords.FirstNpcId)).Imprison(tx.GetPlayer(1));
            return tx.GetPlayer(1).GetOwnedAmount("G");
        });
        game.Advance(60);
        await game.CallOk("WorldwarAction.prisonGiveRansom");
        Assert.Equal(
            (gold - gold / 10, 1), (await game.GetNumber("user_info.score.G"), await game.GetNumber("lord.lordState")));
        Assert.Equal(["report_ransom"], GetReportKeys(game));
    }

    [Theory]
    [InlineData(1, 0, "prisonRelease", "uid=2", NormalState, "report_released")]
    [InlineData(1, 0, "prisonKill", "uid=2&free=1", PrisonState)]
    [InlineData(1, 100, "prisonKill", "uid=2&free=0", NormalState, "report_escaped")]
    [InlineData(2, 99, "prisonKill", "uid=2&free=0", PrisonState)]
    [InlineData(2, 0, "prisonKill", "uid=2&free=1", DeadState, "report_executed")]
    [InlineData(2, 100, "prisonKill", "uid=2&free=0", DeadState, "report_executed")]
    [InlineData(2, 100 + Day, "prisonKill", "uid=2&free=0", NormalState, "report_escaped")]
    public async Task What_the_captor_can_do_depends_on_the_stage_of_the_imprisonment(
        int stage, int secondsWaited, string action, string fields, int lordState, params string[] reportKeys)
    {
        await using var game = await TestGame.Start();
        using var prisoner = await AddPrisoner(game, stage);
        using var stranger = await game.AddPlayer("{}");
        game.Advance(secondsWaited);
        Assert.NotEqual(
            "ok", (string?)(await stranger.Call("WorldwarAction." + action, TestGame.Fields(fields)))["msg"]);
        await game.Client.Call("WorldwarAction." + action, TestGame.Fields(fields));
        Assert.Equal(lordState, await GetLordState(prisoner));
        Assert.Equal(lordState == PrisonState ? 1 : 0,
            (await game.CallOk("WorldwarAction.prisonView"))["jailList"]!.AsArray().Count);
        Assert.Equal(reportKeys, GetReportKeys(game));
    }

    [Theory]
    [InlineData(1, 12)]
    [InlineData(30, 2)]
    public async Task A_higher_prison_allows_earlier_executions_but_no_earlier_escape(int level, int hours)
    {
        await using var game = await TestGame.Start();
        using var prisoner = await game.AddPlayer("{}");
        game.InTransaction(tx =>
        {
            tx.GetPlayer(1).Buildings["25"] = new JsonObject { ["build_id"] = "B25", ["build_lv"] = level };
            new Prison(tx.GetPlayer(1)).Imprison(tx.GetPlayer(2));
        });
        var escapeTime = game.Now + Day * 3 / 2;
        game.Advance(hours * 3600 - 1);
        Assert.Equal("msg_code_4", await game.CallForCode("WorldwarAction.prisonKill", ("uid", 2), ("free", 0)));
        game.Advance(1);
        Assert.Equal(escapeTime, game.InTransaction(tx => new Prisoner(tx.GetPlayer(2)).Record.Long("eTime")));
        await game.CallOk("WorldwarAction.prisonKill", ("uid", 2), ("free", 0));
    }

    [Theory]
    [InlineData(0, 0, 700)]
    [InlineData(1, Day, 1000)]
    public async Task A_poisoned_lord_dies_and_is_revived_for_a_price_or_after_some_time(int freeOfCharge,
        int secondsWaited, int diamonds)
    {
        await using var game = await TestGame.Start();
        using var prisoner = await AddPrisoner(game, stage: 2);
        await prisoner.CallOk("WorldwarAction.prisonPoison");
        Assert.NotEqual("ok", (string?)(await prisoner.Call("WorldwarAction.lordRebirth", ("free", 0)))["msg"]);
        game.Advance(8 * 3600);
        Assert.Equal("msg_code_4", (string?)(await prisoner.Call("WorldwarAction.lordRebirth", ("free", 1)))["msg"]);
        game.Advance(secondsWaited);
        await prisoner.CallOk("WorldwarAction.lordRebirth", ("free", freeOfCharge));
        Assert.Equal((NormalState, diamonds),
            (await GetLordState(prisoner),
                (int)(await prisoner.CallOk("IndexAction.run"))["user_info"]!["score"]!["D"]!));
    }

    [Fact]
    public async Task A_prisoner_moves_with_his_captors_castle()
    {
        await using var game = await TestGame.Start();
        using var prisoner = await AddPrisoner(game, stage: 1);
        await game.CallOk("WorldwarAction.prisonView");
        var newPosition = game.InTransaction(tx =>
        {
            tx.GetPlayer(1).MoveTo(tx.Cells.RandomFreePlace(1, tx.Random));
            return tx.GetPlayer(1).Place;
        });
        var jail = (await prisoner.CallOk("IndexAction.run")).At("lord.jail");
        Assert.Equal((newPosition.X, newPosition.Y), (jail.Int("x"), jail.Int("y")));
    }

    [Fact]
    public async Task A_prisoner_cannot_escape_through_the_refuge()
    {
        await using var game = await TestGame.Start();
        using var prisoner = await AddPrisoner(game, stage: 2);
        Assert.NotEqual("ok",
            (string?)(await prisoner.Call("BuildingAction.shelter", ("formation", """{"lord":3}"""),
                ("time_id", 1)))["msg"]);
        await prisoner.CallOk("BuildingAction.shelterGoHome");
        Assert.Equal(PrisonState, (int)(await prisoner.CallOk("BuildingAction.mainCityView"))["lord"]!["lordState"]!);
    }

    [Theory]
    [InlineData("WorldwarAction.setPeaceBuff")]
    [InlineData("BuildingAction.useMainCityBuff")]
    public async Task A_shield_frees_the_captors_prisoners(string action)
    {
        await using var game = await TestGame.Start(
            """{"maincity":{"building_list":{"1":{"build_lv":6}}},"bagView":{"item_list":{"SHIELD_8":1}}}""");
        using var prisoner = await AddPrisoner(game, stage: 2);
        await game.CallOk(action, ("buffId", "SHIELD_8"));
        Assert.Equal(NormalState, await GetLordState(prisoner));
    }

    [Fact]
    public async Task An_escape_reduces_the_number_of_prisoners_at_once()
    {
        await using var game = await TestGame.Start("""{"jail_num":1}""");
        using var prisoner = await AddPrisoner(game, stage: 2);
        game.Advance(100 + Day);
        Assert.Equal((NormalState, 0), (await GetLordState(prisoner), await game.GetNumber("jail_num")));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_captured_lord_strengthens_the_army_until_he_is_gone(bool isReleased)
    {
        await using var game = await TestGame.Start(startingState: "mid");
        var before = GetAttackBuff();
        var prisonerId = game.InTransaction(tx =>
        {
            var lord = tx.GetPlayer(tx.Lords.Where("kingdom = 1 AND id > 1 AND alliance = 0 LIMIT 1")[0].Id);
            new Prison(tx.GetPlayer(1)).Imprison(lord);
            return lord.Id;
        });
        Assert.InRange(GetAttackBuff() - before, 0.009, 0.061);

        if (isReleased)
            await game.CallOk("WorldwarAction.prisonRelease", ("uid", prisonerId));
        else
            game.Advance(10 * Day);
        Assert.Equal(before, GetAttackBuff());

        double GetAttackBuff() => game.InTransaction(tx => tx.GetPlayer(1).PermanentBuff("10_atk_a"));
    }

    [Fact]
    public async Task An_executed_NPC_returns_after_a_day()
    {
        await using var game = await TestGame.Start(startingState: "late");
        var prisonerId = game.InTransaction(tx => new Prison(tx.GetPlayer(1)).Prisoners[0].Player.Id);
        game.Advance(Day / 2);
        await game.CallOk("WorldwarAction.prisonKill", ("uid", prisonerId), ("free", 0));
        Assert.Equal(DeadState, GetState());
        game.Advance(Day);
        Assert.Equal(NormalState, GetState());

        int GetState() => game.InTransaction(tx => (int)tx.GetPlayer(prisonerId).LordState);
    }

    /// <summary>
    /// Adds a player whose lord is the first player's prisoner and owns poison. The given stage of the imprisonment
    /// ends in 100 seconds.
    /// </summary>
    private static Task<TestClient> AddPrisoner(TestGame game, int stage) => game.AddPlayer($$$"""
        {"lord":{"lordState":{{{PrisonState}}},"jail":{"uid":"1","status":{{{stage}}},
           "sTime":{{{game.Now + 100 - Day / 2}}},"eTime":{{{game.Now + 100}}} } },
         "bagView":{"item_list":{"POISON":1} } }
        """);

    private static List<string> GetReportKeys(TestGame game) => game.InTransaction(tx =>
        tx.Sql.Column<string>(
            "SELECT body ->> 'key' FROM letters WHERE body ->> 'key' LIKE 'report_%' ORDER BY id"));

    private static async Task<int> GetLordState(TestClient client) =>
        (int)(await client.CallOk("IndexAction.run"))["lord"]!["lordState"]!;
}
