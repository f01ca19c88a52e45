namespace Movra.Server.Tests;

/// <summary>The king's powers, the ancient realm and the war between kingdoms.</summary>
public sealed class KingdomTests
{
    private const long Day = Calendar.Day;
    private const int Realm = 9001;

    [Fact]
    public async Task A_kings_acts_change_lords_and_end_with_his_reign()
    {
        await using var game = await TestGame.Start(stage: "late");
        var (first, second) = (Lords.FirstSeeded + 40, Lords.FirstSeeded + 41);
        var plain = BuildSpeed(first);
        (string Action, string Fields, string Outcome)[] steps =
        [
            ("kingdomTitle", $"uid={second}_1&id=9", "ok"),
            ("kingdomTitle", $"uid={first}_1&id=9", "ok"),
            ("kingdomTitle", $"uid={first}_1&id=1", "msg_impossible_check"),
            ("kingdomTitle", "uid=1_1&id=3", "msg_king_himself"),
            ("kingdomReward", $"uid={first}_1&id=1", "ok"),
            ("kingdomReward", $"uid={first}_1&id=2", "msg_kingdom_gifted"),
            ("kingdomReward", $"uid={second}_1&id=1", "msg_code_324"),
            ("kingdomEnhance", "k=1&id=1", "ok"),
            ("kingdomEnhance", "k=1&id=1", "msg_kingdom_running"),
            ("kingdomMessage", "msg=Hail", "ok"),
            ("kingdomPardon", "k=1", "ok"),
            ("kingdomPardon", "k=1", "msg_kingdom_tomorrow"),
        ];
        foreach (var (action, fields, outcome) in steps)
        {
            var answer = await game.Client.Call("WorldwarAction." + action, TestGame.Fields(fields));
            Assert.Equal((action, fields, outcome), (action, fields, answer.Text("msg")));
        }

        var titles = (await game.Ok("WorldwarAction.kingdomTitleView", ("k", 1)))["titles"];
        Assert.Equal(["1", "9"], titles.Members().Select(title => title.Key).Order());
        Assert.Equal(plain + 0.2, BuildSpeed(first), 4);
        Assert.Equal("Hail", (await game.Ok("WorldwarAction.KingdomMessageView", ("k", 1))).Text("message"));
        Assert.Empty((await game.Ok("WorldwarAction.prisonView"))["jailList"]!.AsArray());

        game.InTurn(turn => Throne.Crown(turn.PlayerOf(second)));
        Assert.Equal("msg_king_only", await game.Refused("WorldwarAction.kingdomTitleCancel", ("id", 9)));
        game.Wait(Day);
        Assert.Equal(plain, BuildSpeed(first), 4);

        double BuildSpeed(long lord) => game.InTurn(turn => turn.PlayerOf(lord).Buff("10_spd_build"));
    }

    [Fact]
    public async Task A_king_who_emigrates_leaves_his_throne_empty_and_keeps_what_he_becomes_elsewhere()
    {
        await using var game = await TestGame.Start(stage: "late");
        using var socket = await game.Client.Connect();
        Assert.NotEqual("", await KingOf(1));
        var (k, x, y) = game.InTurn(static turn =>
        {
            turn.PlayerOf(1).Change("D", 800);
            Throne.SetTitle(turn.PlayerOf(turn.Lords.Where("kingdom = 1 AND id <> 1 LIMIT 1")[0].Id), 2);
            return turn.Cells.FreePlace(2, turn.Dice);
        });
        await game.Ok("GroupAction.doQuit");
        await MarchTests.Order(
            socket, 1043, $$"""{"k":{{k}},"x":{{x}},"y":{{y}},"itemId":"TRANSFER_IMMIGRANT"}""", 1042);
        Assert.Equal("", await KingOf(1));
        Assert.Empty(game.InTurn(static turn => Court.Titled(turn, 1)));

        game.InTurn(static turn => Throne.Crown(turn.PlayerOf(1)));
        game.InTurn(static turn => Throne.Crown(turn.PlayerOf(turn.Lords.Where("kingdom = 1 LIMIT 1")[0].Id)));
        Assert.Equal(Throne.KingsTitle, game.InTurn(static turn => turn.PlayerOf(1).Data.Int("lord.titleId")));

        async Task<string> KingOf(int kingdom) => (await game.Ok("UserAction.serverInfo"))["server"]!.AsArray()
            .Single(row => row.Int("kid") == kingdom).Text("name");
    }

    [Fact]
    public async Task The_realm_counts_what_is_done_in_it_and_sends_everybody_home()
    {
        await using var game = await TestGame.Start(stage: "late", during: AncientRealm.Event);
        var home = game.InTurn(turn => turn.PlayerOf(1).Place);
        Assert.Equal("msg_ancient_outside", await game.Refused("AncientAction.donate", ("state", 1), ("itemId", "R")));
        Hunt(game, 50);
        game.InTurn(turn => AncientRealm.Enter(turn.PlayerOf(1), Realm));
        Assert.Equal(
            home.Kingdom, (await game.Ok("UserAction.view", ("fidk", "1_1"))).Int("lord_data.ancient_pre_pos_k"));
        Hunt(game, 10);

        for (var i = 0; i < 10; i++)
            await game.Ok("AncientAction.donate", ("state", 1), ("itemId", "R"));
        Assert.Equal("no_chance_donation", await game.Refused("AncientAction.donate", ("state", 1), ("itemId", "R")));
        var honour = await game.Ok("AncientAction.honorView");
        Assert.Equal((200, 10), (honour.Int("person_honor"), honour.Int("task_list.111.num")));
        await game.Ok("AncientAction.getHonorReward", ("task_id", "111"));
        Assert.Equal("msg_code_712", await game.Refused("AncientAction.getHonorReward", ("task_id", "111")));
        await game.Refused("AncientAction.getHonorReward", ("task_id", "112"));
        await game.Refused("AncientAction.getEventsReward", ("task_id", "1"));
        await game.Ok("AncientAction.storeBuy", ("id", "4"), ("num", 3));
        Assert.Equal("msg_code_324", await game.Refused("AncientAction.storeBuy", ("id", "4"), ("num", 1)));

        var speed = game.InTurn(turn => turn.PlayerOf(1).Buff("10_spd_march"));
        var stageEnd = (await game.Ok("AncientAction.donateView")).Number("stateEndTime") - game.Now;
        game.Wait(stageEnd - 1);
        Assert.Equal(1, (await game.Ok("AncientAction.donateView")).Int("state"));
        game.Wait(2);
        Assert.Equal(2, (await game.Ok("AncientAction.donateView")).Int("state"));
        game.Wait(2 * Day - stageEnd);
        await game.Ok("AncientAction.getEventsReward", ("task_id", "1"));
        Assert.Equal("p3_finished_tips2", await game.Refused("AncientAction.donate", ("state", 1), ("itemId", "R")));
        Assert.Equal(80 - 10, (await game.Ok("AncientAction.donate", ("state", 2), ("itemId", "GHOST"))).Int("ghost"));
        Assert.Equal(speed + 0.1, game.InTurn(turn => turn.PlayerOf(1).Buff("10_spd_march")), 4);
        var kingdoms = (await game.Ok("RankingAction.ancientHonorRank", ("type", 3)))["rank_list"]!.AsArray();
        Assert.Equal([1, 2], kingdoms.Select(row => row.Int("kid")).Order());

        game.Wait(5 * Day);
        Assert.Equal((home, false), game.InTurn(turn => (turn.PlayerOf(1).Place, turn.PlayerOf(1).IsAbroad)));
        Assert.Equal(speed, game.InTurn(turn => turn.PlayerOf(1).Buff("10_spd_march")), 4);
    }

    [Fact]
    public async Task Who_is_abroad_stays_in_the_lists_of_his_kingdom()
    {
        await using var game = await TestGame.Start(stage: "late", during: AncientRealm.Event);
        var before = await Lists();
        game.InTurn(turn => AncientRealm.Enter(turn.PlayerOf(1), Realm));
        Assert.Equal(before, await Lists());

        async Task<string> Lists()
        {
            var lords = await game.Ok("RankingAction.rankView", TestGame.Fields("type=1&page=1&page_num=5"));
            var alliances = await game.Ok("RankingAction.rankView", TestGame.Fields("type=4&page=1&page_num=5"));
            var hallows = await game.Ok("HallowsAction.hallowsList");
            return $"{lords["my_rank"]}/{lords["total"]} {alliances["my_rank"]}/{alliances["total"]} {hallows["list"]!.AsArray().Count}";
        }
    }

    [Fact]
    public async Task A_fort_of_the_realm_shelters_wears_its_kingdoms_colour_and_serves_only_there()
    {
        await using var game = await TestGame.Start(stage: "late", during: AncientRealm.Event);
        var plain = Defence();
        var fort = game.InTurn(turn =>
        {
            var (lord, wonder) = (turn.PlayerOf(1), Wonder.Find(turn, Realm, "1701")!);
            AncientRealm.Enter(lord, Realm);
            Assert.False(AncientRealm.Shelters(turn, turn.Cells.At(lord.Place)));
            wonder.Hand(lord.AllianceId, lord.Id);
            var beside = turn.Cells.At(lord.Place) with { Place = wonder.Place with { X = wonder.Place.X + 4 } };
            Assert.True(AncientRealm.Shelters(turn, beside));
            Assert.Equal("1",
                new CellViews(turn).Detail(turn.Cells.At(lord.Place), lord.Place)
                    .Text("mapCityDetail.ancientPrePosKid"));
            return wonder.Place;
        });
        Assert.Equal(plain + 0.03, Defence(), 4);

        game.Wait(6 * Day);
        await game.Ok("AncientAction.setTerritoryColor", ("x", fort.X), ("y", fort.Y), ("id", "2"));
        Assert.Equal("2", game.InTurn(turn => new CellViews(turn).Record(turn.Cells.At(fort)).Text("info.colorId")));
        game.Wait(Day);
        Assert.Equal(plain, Defence(), 4);

        double Defence() => game.InTurn(turn => turn.PlayerOf(1).Buff("10_def_a"));
    }

    [Fact]
    public async Task The_realm_bars_the_roads_of_its_temples_and_a_kingdoms_own_bridge()
    {
        await using var game = await TestGame.Start(stage: "late", during: AncientRealm.Event);
        const string Temple = "1401", OwnBridge = "1507", NobodysBridge = "1508", ForeignBridge = "1510";
        game.InTurn(turn => AncientRealm.Enter(turn.PlayerOf(1), Realm));
        Check(
            (MarchType.Attack, OwnBridge, null), (MarchType.Attack, NobodysBridge, null),
            (MarchType.Attack, ForeignBridge, "msg_road_blocked"),
            (MarchType.Attack, Temple, "msg_temple_tips2"), (MarchType.Camp, "beside " + Temple, "msg_road_blocked"));
        Assert.Throws<Refusal>(() => game.InTurn(turn =>
            turn.Marches.Send(
                turn.PlayerOf(1), MarchType.Attack, Find(turn, ForeignBridge).Place, new Army([("S1", 10)], []))));

        game.InTurn(turn => turn.PlayerOf(1).MoveTo(Find(turn, "beside " + Temple).Place));
        Check(
            (MarchType.Attack, Temple, null), (MarchType.Gather, "beside " + Temple, null),
            (MarchType.Scout, "beside " + Temple, "msg_ban_attack"), (MarchType.Attack, OwnBridge, "msg_road_blocked"));

        game.InTurn(turn => turn.PlayerOf(1).MoveTo(Find(turn, "beside " + OwnBridge).Place));
        game.Wait(5 * Day + 1);
        Check((MarchType.Attack, ForeignBridge, null));

        void Check(params (MarchType Type, string Target, string? Refusal)[] marches) =>
            Assert.Equal(marches, game.InTurn(turn =>
                Array.ConvertAll(marches, march =>
                    march with { Refusal = turn.Marches.Obstacle(turn.PlayerOf(1), march.Type,
                        Find(turn, march.Target)) })));

        static Cell Find(Turn turn, string target)
        {
            var wonder = Wonder.Find(turn, Realm, target.Split(' ')[^1])!.Place;
            return turn.Cells.At(
                target.StartsWith("beside", StringComparison.Ordinal) ? turn.Cells.FreeNear(wonder)!.Value : wonder);
        }
    }

    [Theory]
    [InlineData(100, 1)]
    [InlineData(2_000_000_000, 2)]
    public async Task A_seeded_prisoner_pays_a_ransom_that_he_can_afford(int ransom, int held)
    {
        await using var game = await TestGame.Start(stage: "late");
        var (gold, prisoner) = (await game.Number("user_info.score.G"),
            game.InTurn(turn => new Prison(turn.PlayerOf(1)).Prisoners[0].Player.Uidk));
        await game.Ok("WorldwarAction.prisonRansom", ("uid", prisoner), ("num", ransom));
        game.Wait(61);
        Assert.Equal((held, gold + (2 - held) * ransom),
            (await game.Number("jail_num"), await game.Number("user_info.score.G")));
    }

    [Fact]
    public async Task An_invader_scores_abroad_and_is_paid_at_home()
    {
        await using var game = await TestGame.Start(stage: "late", during: CrossWar.Event);
        Assert.Throws<Refusal>(() => game.InTurn(turn => CrossWar.Invade(turn.PlayerOf(1), Realm)));
        game.InTurn(turn =>
        {
            turn.PlayerOf(1).Did(Deed.Kill, 5000);
            CrossWar.Invade(turn.PlayerOf(1), 2);
            turn.PlayerOf(1).Did(Deed.Kill, 1200);
        });
        Assert.Equal(1200, (await game.Ok("CrossWarAction.scoreView", ("type", "personal"))).Int("score"));
        var login = await game.Player();
        Assert.Equal((2, 1), (login.Int("lord.k"), login.Int("crossWarView.pre_kid")));
        Assert.Equal("Maincity_326", await game.Refused("GroupAction.changeKid"));
        Assert.Equal(1, game.InTurn(turn => new CellViews(turn)
            .Detail(turn.Cells.At(turn.PlayerOf(1).Place), turn.PlayerOf(1).Place).Int("mapCityDetail.kid")));

        game.Wait(Day);
        Assert.Equal((1, login.Int("user_info.score.D") + 100),
            (await game.Number("lord.k"), await game.Number("user_info.score.D")));
    }

    [Fact]
    public async Task A_goal_of_the_festival_is_paid_once_it_is_reached()
    {
        await using var game = await TestGame.Start(stage: "mid", during: KingdomActivities.Event);
        Hunt(game, 3);
        await game.Ok("FeedAction.getKingdomReward", ("activityId", "2"), ("index", 1));
        foreach (var index in (int[])[1, 2, 9])
            await game.Refused("FeedAction.getKingdomReward", ("activityId", "2"), ("index", index));
        Assert.Equal(
            3, (await game.Ok("RankingAction.kingdomActivityView", ("activityId", "2"), ("kid", 1))).Int("my_num"));
    }

    private static void Hunt(TestGame game, int times) =>
        game.InTurn(turn => turn.PlayerOf(1).Did(Deed.Hunt, times, "2"));
}
