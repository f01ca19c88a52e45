/*
 * Plays through the rules between lords and kingdoms in test games that each start from a named
 * state, often with one event running. The tests mix two ways in: requests and sockets act as a
 * client would, while game.InTransaction changes or reads the server's state directly, mostly for
 * lord 1, who is the client's own player. Time is moved with game.Advance, so the order of deeds,
 * moves and advances decides what counts. Local functions repeat a reading before and after a
 * change, and two shared helpers at the end record hunts and wait for pushed records of the realm.
 */
using System.Net.WebSockets;
using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

/// <summary>Tests kings, prisoners, the ancient realm, the war between kingdoms and the kingdom's festival.</summary>
public sealed class KingdomTests
{
    private const long Day = Calendar.SecondsPerDay;
    /// <summary>
    /// Home kingdoms in these tests are 1 and 2, while the realm has this number of its own. Lords
    /// get there through AncientRealm.Enter; CrossWar.Invade refuses it as a target.
    /// </summary>
    private const int AncientKingdom = 9001;

    [Fact]
    public async Task A_kings_decisions_affect_lords_until_his_reign_ends()
    {
        // In this state lord 1 is already king of kingdom 1, without which the requests below
        // would be refused.
        await using var game = await TestGame.Start(startingState: "late");
        var (firstId, secondId) = (Lords.FirstNpcId + 40, Lords.FirstNpcId + 41);
        var normalValue = GetBuildSpeed(firstId);
        (string Action, string Fields, string Code)[] requests =
        [
            ("kingdomTitle", $"uid={secondId}_1&id=9", "ok"),
            ("kingdomTitle", $"uid={firstId}_1&id=9", "ok"),
            ("kingdomTitle", $"uid={firstId}_1&id=1", "msg_impossible_check"),
            ("kingdomTitle", "uid=1_1&id=3", "msg_king_himself"),
            ("kingdomReward", $"uid={firstId}_1&id=1", "ok"),
            ("kingdomReward", $"uid={firstId}_1&id=2", "msg_kingdom_gifted"),
            ("kingdomReward", $"uid={secondId}_1&id=1", "msg_code_324"),
            ("kingdomEnhance", "k=1&id=1", "ok"),
            ("kingdomEnhance", "k=1&id=1", "msg_kingdom_running"),
            ("kingdomMessage", "msg=Hail", "ok"),
            ("kingdomPardon", "k=1", "ok"),
            ("kingdomPardon", "k=1", "msg_kingdom_tomorrow"),
        ];
        // The requests build on each other and must keep their order. Title 9 passes from the
        // second lord to the first, a second gift to the same lord is refused, and so are the
        // repeated enhancement and pardon, which only fail because the first ones succeeded.
        foreach (var (action, fields, code) in requests)
        {
            var reply = await game.Client.Call("WorldwarAction." + action, TestGame.Fields(fields));
            // Action and fields stand on both sides only so that a failure names the request it
            // belongs to.
            Assert.Equal((action, fields, code), (action, fields, reply.Text("msg")));
        }

        var titles = (await game.CallOk("WorldwarAction.kingdomTitleView", ("k", 1)))["titles"];
        // Title 1 could not be given away above, yet it is listed, because the king himself holds
        // it.
        Assert.Equal(["1", "9"], titles.Members().Select(title => title.Key).Order());
        // The king's decisions so far add 0.2 in total; the comparison is rounded to four places
        // because the values are floating-point numbers.
        Assert.Equal(normalValue + 0.2, GetBuildSpeed(firstId), 4);
        Assert.Equal("Hail", (await game.CallOk("WorldwarAction.KingdomMessageView", ("k", 1))).Text("message"));
        // The state starts with two prisoners, so an empty list shows that the pardon has freed
        // them.
        Assert.Empty((await game.CallOk("WorldwarAction.prisonView"))["jailList"]!.AsArray());

        // Crowning another lord of the kingdom ends the reign of lord 1, who is refused as king
        // from then on.
        game.InTransaction(tx => Throne.Crown(tx.GetPlayer(secondId)));
        Assert.Equal("msg_king_only", await game.CallForCode("WorldwarAction.kingdomTitleCancel", ("id", 9)));
        // The buff is read only after a day, so the test makes no claim about the moment of the
        // coronation itself.
        game.Advance(Day);
        Assert.Equal(normalValue, GetBuildSpeed(firstId), 4);

        double GetBuildSpeed(long lord) => game.InTransaction(tx => tx.GetPlayer(lord).Buff("10_spd_build"));
    }

    [Fact]
    public async Task A_king_who_emigrates_loses_his_throne_and_can_become_king_elsewhere()
    {
        await using var game = await TestGame.Start(startingState: "late");
        using var socket = await game.Client.Connect();
        Assert.NotEqual("", await GetKingName(1));
        var (k, x, y) = game.InTransaction(static tx =>
        {
            tx.GetPlayer(1).ChangeGoods("D", 800);
            // Another lord of kingdom 1 gets a title too, so that the empty list of titled lords
            // below proves more than the loss of the king's own title.
            Throne.SetTitle(tx.GetPlayer(tx.Lords.Where("kingdom = 1 AND id <> 1 LIMIT 1")[0].Id), 2);
            return tx.Cells.RandomFreePlace(2, tx.Random);
        });
        await game.CallOk("GroupAction.doQuit");
        await MarchTests.Request(
            socket, 1043, $$"""{"k":{{k}},"x":{{x}},"y":{{y}},"itemId":"TRANSFER_IMMIGRANT"}""", 1042);
        Assert.Equal("", await GetKingName(1));
        Assert.Empty(game.InTransaction(static tx => Court.GetTitledLords(tx, 1)));

        game.InTransaction(static tx => Throne.Crown(tx.GetPlayer(1)));
        // This coronation comes second on purpose: it takes place in the kingdom that the emigrant
        // has left, and must not take away the crown he has just received in kingdom 2.
        game.InTransaction(static tx => Throne.Crown(tx.GetPlayer(tx.Lords.Where("kingdom = 1 LIMIT 1")[0].Id)));
        Assert.Equal(Throne.KingsTitle, game.InTransaction(static tx => tx.GetPlayer(1).Data.Int("lord.titleId")));

        // Single throws if the kingdom has no row or several, so an empty name means a kingdom
        // that is listed but has no king.
        async Task<string> GetKingName(int kingdom) => (await game.CallOk("UserAction.serverInfo"))["server"]!.AsArray()
            .Single(row => row.Int("kid") == kingdom).Text("name");
    }

    [Fact]
    public async Task The_ancient_realm_counts_only_deeds_done_there_and_sends_everybody_home_at_the_end()
    {
        await using var game = await TestGame.Start(startingState: "late", runningEvent: AncientRealm.Event);
        // The position is noted before the lord enters, because entering moves his castle and the
        // end of the test compares with this place.
        var homePosition = game.InTransaction(tx => tx.GetPlayer(1).Place);
        Assert.Equal(
            "msg_ancient_outside", await game.CallForCode("AncientAction.donate", ("state", 1), ("itemId", "R")));
        // These 50 hunts happen at home and must not count. Only the 10 hunts after the entry may
        // show up in task 111, which would otherwise stand at 60.
        RecordHunts(game, 50);
        game.InTransaction(tx => AncientRealm.Enter(tx.GetPlayer(1), AncientKingdom));
        Assert.Equal(
            homePosition.Kingdom,
            (await game.CallOk("UserAction.view", ("fidk", "1_1"))).Int("lord_data.ancient_pre_pos_k"));
        RecordHunts(game, 10);

        // Ten donations are allowed, and the eleventh is refused.
        for (var i = 0; i < 10; i++)
            await game.CallOk("AncientAction.donate", ("state", 1), ("itemId", "R"));
        Assert.Equal(
            "no_chance_donation", await game.CallForCode("AncientAction.donate", ("state", 1), ("itemId", "R")));
        var honourView = await game.CallOk("AncientAction.honorView");
        Assert.Equal((200, 10), (honourView.Int("person_honor"), honourView.Int("task_list.111.num")));
        await game.CallOk("AncientAction.getHonorReward", ("task_id", "111"));
        Assert.Equal("msg_code_712", await game.CallForCode("AncientAction.getHonorReward", ("task_id", "111")));
        await game.CallForCode("AncientAction.getHonorReward", ("task_id", "112"));
        await game.CallForCode("AncientAction.getEventsReward", ("task_id", "1"));
        await game.CallOk("AncientAction.storeBuy", ("id", "4"), ("num", 3));
        Assert.Equal("msg_code_324", await game.CallForCode("AncientAction.storeBuy", ("id", "4"), ("num", 1)));

        var speed = game.InTransaction(tx => tx.GetPlayer(1).Buff("10_spd_march"));
        // The end of the first state is taken from the reply, and the clock then stops one second
        // before it and one second after it, to catch the change from state 1 to 2.
        var secondsLeft = (await game.CallOk("AncientAction.donateView")).Long("stateEndTime") - game.Now;
        game.Advance(secondsLeft - 1);
        Assert.Equal(1, (await game.CallOk("AncientAction.donateView")).Int("state"));
        game.Advance(2);
        Assert.Equal(2, (await game.CallOk("AncientAction.donateView")).Int("state"));
        // Together the three advances make (s - 1) + 2 + (2 days - s), which is two days and one
        // second whatever s was.
        game.Advance(2 * Day - secondsLeft);
        // The same request was sent on the first day, and must not have used up the reward.
        await game.CallOk("AncientAction.getEventsReward", ("task_id", "1"));
        Assert.Equal(
            "p3_finished_tips2", await game.CallForCode("AncientAction.donate", ("state", 1), ("itemId", "R")));
        // The reply gives the stock that is left: 80 less the 10 that one donation takes.
        Assert.Equal(
            80 - 10, (await game.CallOk("AncientAction.donate", ("state", 2), ("itemId", "GHOST"))).Int("ghost"));
        Assert.Equal(speed + 0.1, game.InTransaction(tx => tx.GetPlayer(1).Buff("10_spd_march")), 4);
        var kingdoms = (await game.CallOk("RankingAction.ancientHonorRank", ("type", 3)))["rank_list"]!.AsArray();
        // Both kingdoms have to appear, although the test itself acts only for lord 1; the order
        // of the two is left open.
        Assert.Equal([1, 2], kingdoms.Select(row => row.Int("kid")).Order());
        var lords = (await game.CallOk("RankingAction.ancientHonorRank", ("type", 1)))["rank_list"]!.AsArray();
        // Lords with lower castles can't enter the realm.
        Assert.All(lords, row =>
            Assert.InRange(game.InTransaction(tx => tx.Lords.Find(Player.IdOf(row.Text("uid")))!.Castle), 20, 60));

        // Seven days and one second have now passed. The event is over, so the lord must stand on
        // his old place again and have lost the extra march speed.
        game.Advance(5 * Day);
        Assert.Equal(
            (homePosition, false), game.InTransaction(tx => (tx.GetPlayer(1).Place, tx.GetPlayer(1).IsAbroad)));
        Assert.Equal(speed, game.InTransaction(tx => tx.GetPlayer(1).Buff("10_spd_march")), 4);
    }

    [Fact]
    public async Task What_a_kingdom_achieves_in_the_ancient_realm_counts_only_for_lords_who_have_entered()
    {
        await using var game = await TestGame.Start(startingState: "late", runningEvent: AncientRealm.Event);
        // The player stays at home and donates nothing for three days, so whatever his kingdom
        // reaches comes from other lords.
        game.Advance(3 * Day);
        // Event 2, which is over, asked each kingdom for 60 donations. State 3 means missed, 5 finished.
        var before = await game.CallOk("AncientAction.eventsView");
        // To a lord who hasn't entered, the event shows no donations and counts as missed,
        // whatever the others have done.
        Assert.Equal((3, 0), (before.Int("2.fn"), before.Int("2.num")));
        game.InTransaction(tx => AncientRealm.Enter(tx.GetPlayer(1), AncientKingdom));
        var after = await game.CallOk("AncientAction.eventsView");
        // The exact number depends on what the other lords did, so only the required minimum is
        // checked.
        Assert.Equal((5, true), (after.Int("2.fn"), after.Int("2.num") >= 60));
    }

    [Fact]
    public async Task A_lord_abroad_stays_in_the_rankings_of_his_kingdom()
    {
        await using var game = await TestGame.Start(startingState: "late", runningEvent: AncientRealm.Event);
        var before = await DescribeRankings();
        game.InTransaction(tx => AncientRealm.Enter(tx.GetPlayer(1), AncientKingdom));
        // The two descriptions are equal only if ranks, totals and the number of hallows all stay
        // as they were before the lord left.
        Assert.Equal(before, await DescribeRankings());

        async Task<string> DescribeRankings()
        {
            var lords = await game.CallOk("RankingAction.rankView", TestGame.Fields("type=1&page=1&page_num=5"));
            var alliances = await game.CallOk("RankingAction.rankView", TestGame.Fields("type=4&page=1&page_num=5"));
            var hallowsReply = await game.CallOk("HallowsAction.hallowsList");
            return $"{lords["my_rank"]}/{lords["total"]} {alliances["my_rank"]}/{alliances["total"]} {hallowsReply["list"]!.AsArray().Count}";
        }
    }

    /// <summary>
    /// The value is the id of the one who travels: 1 is the leader, 2 the member who was added.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public async Task A_member_near_his_leader_isnt_asked_to_move_closer_while_one_of_them_is_abroad(long traveller)
    {
        await using var game = await TestGame.Start(startingState: "late");
        var allianceId = game.InTransaction(tx => tx.GetPlayer(1).AllianceId);
        // In a string with two dollar signs a run of two closing braces would be taken for the end
        // of an expression, so the space between the last ones has to stay.
        using var ally = await game.AddPlayer($$"""{"group":{"gid":"{{allianceId}}","status":5} }""");
        game.InTransaction(tx =>
        {
            var (alliance, member) = (Alliance.Find(tx, allianceId)!, tx.GetPlayer(2));
            // The cases rest on lord 1 being the leader; this check fails early if the starting
            // state changes.
            Assert.Equal(1, alliance.LeaderId);
            var leaderPlace = tx.GetPlayer(1).Place;
            // A place 100 rows away gives 0 and one next to the leader gives 1, so the field is
            // shown to follow the distance before anyone travels. A missing free place makes Value
            // throw.
            member.MoveTo(tx.Cells.NearestFreePlace(leaderPlace with { Y = leaderPlace.Y - 100 })!.Value);
            Assert.Equal(0, alliance.GetRecord(member).Int("first_move_city"));
            member.MoveTo(tx.Cells.NearestFreePlace(leaderPlace)!.Value);
            Assert.Equal(1, alliance.GetRecord(member).Int("first_move_city"));
            new StayAbroad(tx.GetPlayer(traveller)).Begin(tx.Cells.RandomFreePlace(2, tx.Random), tx.Now + Day);
            // With the two in different kingdoms the places can't be compared sensibly, and the
            // earlier answer has to stand instead of falling back to 0.
            Assert.Equal(1, alliance.GetRecord(member).Int("first_move_city"));
        });
    }

    [Fact]
    public async Task A_fort_in_the_ancient_realm_protects_its_surroundings_and_gives_a_buff_until_the_event_ends()
    {
        await using var game = await TestGame.Start(startingState: "late", runningEvent: AncientRealm.Event);
        var normalValue = GetDefenceBuff();
        var fort = game.InTransaction(tx =>
        {
            var (lord, wonder) = (tx.GetPlayer(1), Wonder.Find(tx, AncientKingdom, "1701")!);
            AncientRealm.Enter(lord, AncientKingdom);
            // The place isn't protected yet, so the protection found below comes from taking the
            // fort.
            Assert.False(AncientRealm.IsProtected(tx, tx.Cells.At(lord.Place)));
            wonder.TransferTo(lord.AllianceId, lord.Id);
            // A second fort gives no further buff.
            var secondFort = Wonder.Find(tx, AncientKingdom, "1702")!;
            secondFort.TransferTo(lord.AllianceId, lord.Id);
            tx.Marches.Send(lord, MarchType.Defend, secondFort.Place, new Army([(lord.SoldiersAtHome[0].Id, 10)], []));
            // A copy of the lord's cell is set four columns from the fort and only used for the
            // question, so his castle doesn't have to be moved there.
            var nearbyCell = tx.Cells.At(lord.Place) with { Place = wonder.Place with { X = wonder.Place.X + 4 } };
            Assert.True(AncientRealm.IsProtected(tx, nearbyCell));
            // Abroad, the details of his castle still name his home kingdom, 1.
            Assert.Equal("1",
                new CellViews(tx).GetDetails(tx.Cells.At(lord.Place), lord.Place)
                    .Text("mapCityDetail.ancientPrePosKid"));
            return wonder.Place;
        });
        // Two forts are held by now, but the gain is the 0.03 of one.
        Assert.Equal(normalValue + 0.03, GetDefenceBuff(), 4);
        Assert.Contains("1701", await GetWonders());
        Assert.Equal(1, await GetShownReward());

        // Six days end the contest but not yet the event; one more day, further down, ends the
        // buff and the hold on the fort.
        game.Advance(6 * Day);
        // The lord has won the second fort. It stays open but gives no other reward in this contest.
        Assert.Equal(2, await GetShownReward());
        using var neighbour = await game.AddPlayer("{}");
        using var socket = await neighbour.OpenSocket();
        await TestClient.Request(socket, 1010, $$"""{"uidk":"2_1","ticket":"{{neighbour.Ticket}}"}""");
        // The messages waiting after the login are dropped first, so that the record read later is
        // the one pushed by the change of colour.
        await TestClient.SkipMessages(socket);
        await game.CallOk("AncientAction.setTerritoryColor", ("x", fort.X), ("y", fort.Y), ("id", "2"));
        Assert.Equal(
            "2", game.InTransaction(tx => new CellViews(tx).GetRecord(tx.Cells.At(fort)).Text("info.colorId")));
        // The colour was changed by another player's request, so the neighbour can learn of it
        // only because the server pushes it.
        Assert.Equal("2", (await ReadRealmData(socket)).Text("colorId"));
        game.Advance(Day);
        Assert.Equal(normalValue, GetDefenceBuff(), 4);
        Assert.DoesNotContain("1701", await GetWonders());

        double GetDefenceBuff() => game.InTransaction(tx => tx.GetPlayer(1).Buff("10_def_a"));

        async Task<int> GetShownReward() => (await game.CallOk(
            "WorldwarAction.wonderView", ("k", AncientKingdom), ("wonderId", "1702"))).Int("show_reward");

        async Task<IEnumerable<string>> GetWonders() => (await game.CallOk("GroupAction.myGroup")).At("group.wonder")!
            .AsArray().Select(static wonder => wonder.Text("wonderId"));
    }

    [Fact]
    public async Task NPCs_stay_active_while_the_players_castle_in_the_ancient_realm_is_protected()
    {
        await using var game = await TestGame.Start(startingState: "late", runningEvent: AncientRealm.Event);
        // Nothing is read from this socket; it keeps the player connected while the time passes.
        using var socket = await game.Client.Connect();
        game.InTransaction(tx =>
        {
            var (lord, wonder) = (tx.GetPlayer(1), Wonder.Find(tx, AncientKingdom, "1701")!);
            AncientRealm.Enter(lord, AncientKingdom);
            wonder.TransferTo(lord.AllianceId, lord.Id);
            lord.MoveTo(tx.Cells.NearestFreePlace(wonder.Place)!.Value);
            // The board is emptied so that a message found on it at the end must have been written
            // during the advance.
            lord.Alliance!.MessageBoard.Clear();
        });
        // The 36 steps of 300 seconds make three hours, and exactly one message is expected from
        // them, so a change of the length can change that number.
        for (var i = 0; i < 36; i++)
            game.Advance(300);
        // Of all NPC activities, writing on the board comes last.
        Assert.Single(game.InTransaction(tx => tx.GetPlayer(1).Alliance!.MessageBoard));
    }

    [Fact]
    public async Task A_lord_learns_of_the_ancient_realm_as_soon_as_his_castle_is_high_enough()
    {
        await using var game = await TestGame.Start(startingState: "late", runningEvent: AncientRealm.Event);
        // The castle is lowered before the first reading, since at its usual level the player's
        // data would already contain the realm.
        game.InTransaction(tx => tx.GetPlayer(1).GetBuilding(Player.CastleSlot)["build_lv"] = 9);
        Assert.Null((await game.GetPlayerData())["ancientView"]);
        using var socket = await game.Client.Connect();
        game.InTransaction(tx =>
        {
            var lord = tx.GetPlayer(1);
            lord.GetBuilding(Player.CastleSlot)["build_lv"] = 10;
            // This work takes 60 seconds and is over after the advance below. The client sends no
            // request in between, so the record has to reach him as a push.
            new Construction(lord).Start(Player.CastleSlot, 1, 60);
        });
        game.Advance(60);
        Assert.Equal(AncientKingdom, (await ReadRealmData(socket)).Int("ancient_kid"));
    }

    [Fact]
    public async Task Temples_and_bridges_block_marches_in_the_ancient_realm()
    {
        await using var game = await TestGame.Start(startingState: "late", runningEvent: AncientRealm.Event);
        // The ids name wonders of the realm. In the marches below, "beside " before an id means
        // the nearest free place to that wonder.
        const string Temple = "1401", OwnBridge = "1507", NobodysBridge = "1508", ForeignBridge = "1510";
        game.InTransaction(tx => AncientRealm.Enter(tx.GetPlayer(1), AncientKingdom));
        // A null means that the march is allowed. From his first place the lord can reach the
        // bridges of his own side and of nobody, but not what lies behind the foreign one or at
        // the temple.
        AssertRefusals(
            (MarchType.Attack, OwnBridge, null), (MarchType.Attack, NobodysBridge, null),
            (MarchType.Attack, ForeignBridge, "msg_road_blocked"),
            (MarchType.Attack, Temple, "msg_temple_tips2"), (MarchType.Camp, "beside " + Temple, "msg_road_blocked"));
        // Sending the march has to fail as well, not just the question whether it would be
        // refused.
        Assert.Throws<RefusalException>(() => game.InTransaction(tx =>
            tx.Marches.Send(
                tx.GetPlayer(1), MarchType.Attack, FindCell(tx, ForeignBridge).Place, new Army([("S1", 10)], []))));

        // On the temple's island the answers turn round: the temple is now within reach, and his
        // own bridge is not.
        game.InTransaction(tx => tx.GetPlayer(1).MoveTo(FindCell(tx, "beside " + Temple).Place));
        AssertRefusals(
            (MarchType.Attack, Temple, null), (MarchType.Gather, "beside " + Temple, null),
            (MarchType.Scout, "beside " + Temple, "msg_ban_attack"), (MarchType.Attack, OwnBridge, "msg_road_blocked"));
        // Nightfall begins a day after the realm opens. Nobody could attack a lair on the temple's island.
        game.Advance(Day);
        game.InTransaction(tx => tx.GetPlayer(1).ChangeGoods("LURE2", 1));
        Assert.Equal(
            "msg_ban_attack", await game.CallForCode("WorldwarAction.callActivityLair", ("item_id", "LURE2")));

        game.InTransaction(tx => tx.GetPlayer(1).MoveTo(FindCell(tx, "beside " + OwnBridge).Place));
        // With the day above this makes five days and one second, after which the foreign bridge
        // no longer blocks the march.
        game.Advance(4 * Day + 1);
        AssertRefusals((MarchType.Attack, ForeignBridge, null));

        // Each march is copied with the refusal that the server really gives, and the whole lists
        // are compared, so a failure shows which march differs.
        void AssertRefusals(params (MarchType Type, string Target, string? Refusal)[] marches) =>
            Assert.Equal(marches, game.InTransaction(tx =>
                Array.ConvertAll(marches, march =>
                    march with { Refusal = tx.Marches.RefusalFor(tx.GetPlayer(1), march.Type,
                        FindCell(tx, march.Target)) })));

        static Cell FindCell(Transaction tx, string target)
        {
            // The last word is the id, with or without the prefix: both "1401" and "beside 1401"
            // give "1401".
            var wonder = Wonder.Find(tx, AncientKingdom, target.Split(' ')[^1])!.Place;
            return tx.Cells.At(
                target.StartsWith("beside", StringComparison.Ordinal)
                ? tx.Cells.NearestFreePlace(wonder)!.Value : wonder);
        }
    }

    /// <summary>
    /// A ransom of 100 is paid and leaves one of two prisoners; two billion is beyond the
    /// prisoner's means and leaves both.
    /// </summary>
    [Theory]
    [InlineData(100, 1)]
    [InlineData(2_000_000_000, 2)]
    public async Task An_NPC_prisoner_pays_a_ransom_that_he_can_afford(int ransom, int prisonersLeft)
    {
        await using var game = await TestGame.Start(startingState: "late");
        var (gold, prisoner) = (await game.GetNumber("user_info.score.G"),
            game.InTransaction(tx => new Prison(tx.GetPlayer(1)).Prisoners[0].Player.Uidk));
        await game.CallOk("WorldwarAction.prisonRansom", ("uid", prisoner), ("num", ransom));
        // The prisoner answers only after some time has passed, so the clock has to move before
        // the result is read.
        game.Advance(61);
        // The factor is the number of prisoners set free: 1 * 100 gold in the first case, and 0 in
        // the second, where the gold must not change.
        Assert.Equal((prisonersLeft, gold + (2 - prisonersLeft) * ransom),
            (await game.GetNumber("jail_num"), await game.GetNumber("user_info.score.G")));
        if (prisonersLeft == 1)
            return;

        // A prisoner who can't pay the ransom offers what he can afford.
        var offer = (await game.CallOk("WorldwarAction.prisonView"))["jailList"]![0].Int("reward");
        // The amount shown after the failed demand is asked for as the new ransom, and has to be
        // paid in full.
        await game.CallOk("WorldwarAction.prisonRansom", ("uid", prisoner), ("num", offer));
        game.Advance(61);
        Assert.Equal((1, gold + offer),
            (await game.GetNumber("jail_num"), await game.GetNumber("user_info.score.G")));
    }

    [Fact]
    public async Task An_invader_scores_abroad_and_is_rewarded_at_home()
    {
        await using var game = await TestGame.Start(startingState: "late", runningEvent: CrossWar.Event);
        // The ancient realm can't be invaded, even while the war is on.
        Assert.Throws<RefusalException>(() =>
            game.InTransaction(tx => CrossWar.Invade(tx.GetPlayer(1), AncientKingdom)));
        game.InTransaction(tx =>
        {
            // The 5000 kills before the invasion are made at home and must not count; otherwise
            // the score below would be 6200.
            tx.GetPlayer(1).CountDeed(Deed.Kill, 5000);
            CrossWar.Invade(tx.GetPlayer(1), 2);
            tx.GetPlayer(1).CountDeed(Deed.Kill, 1200);
        });
        Assert.Equal(1200, (await game.CallOk("CrossWarAction.scoreView", ("type", "personal"))).Int("score"));
        // This reading is kept, because the reward at the end is measured against its amount of D.
        var playerData = await game.GetPlayerData();
        Assert.Equal((2, 1), (playerData.Int("lord.k"), playerData.Int("crossWarView.pre_kid")));
        // He still sees his alliance's forts and flags at home.
        Assert.NotEmpty(playerData.At("groupBuildView.flag")!.AsArray());
        Assert.Equal("Maincity_326", await game.CallForCode("GroupAction.changeKid"));
        // The castle stands in kingdom 2 now, but its details still give the kingdom it belongs
        // to.
        Assert.Equal(1, game.InTransaction(tx => new CellViews(tx)
            .GetDetails(tx.Cells.At(tx.GetPlayer(1).Place), tx.GetPlayer(1).Place).Int("mapCityDetail.kid")));

        // After a day the lord is back in kingdom 1 and has 100 D more, without having asked for
        // either.
        game.Advance(Day);
        Assert.Equal((1, playerData.Int("user_info.score.D") + 100),
            (await game.GetNumber("lord.k"), await game.GetNumber("user_info.score.D")));
    }

    [Fact]
    public async Task A_goal_of_the_festival_is_rewarded_once()
    {
        await using var game = await TestGame.Start(startingState: "mid", runningEvent: KingdomActivities.Event);
        RecordHunts(game, 3);
        await game.CallOk("FeedAction.getKingdomReward", ("activityId", "2"), ("index", 1));
        foreach (var index in (int[])[1, 2, 9])
            await game.CallForCode("FeedAction.getKingdomReward", ("activityId", "2"), ("index", index));
        // The three recorded hunts are still counted in full, so collecting rewards takes nothing
        // off the progress.
        Assert.Equal(
            3, (await game.CallOk("RankingAction.kingdomActivityView", ("activityId", "2"), ("kid", 1))).Int("my_num"));
    }

    [Fact]
    public async Task A_client_that_resyncs_before_it_reconnects_still_learns_that_the_festival_is_over()
    {
        await using var game = await TestGame.Start(startingState: "mid", runningEvent: KingdomActivities.Event);
        // The client first loads data in which the festival is still running, and so has something
        // outdated to be told about.
        await game.GetPlayerData();
        game.Advance(3 * Day);
        // This resync comes before the new connection and must not make the server believe that
        // the client already knows of the end.
        await game.CallOk("IndexAction.run", ("catch_up", 1));

        using var socket = await game.Client.OpenSocket();
        var message = await TestClient.Request(
            socket, 1010, $$"""{"uidk":"1_1","ticket":"{{game.Client.Ticket}}","heard":1}""");
        // The loop is the check: it is left only when a message mentions the festival, and there
        // is no assertion after it.
        while (!message.Text.Contains("kingdomActivity", StringComparison.Ordinal))
            message = await TestClient.ReadNext(socket);
    }

    /// <summary>Skips other messages, and returns the next record of the ancient realm that is pushed.</summary>
    private static async Task<JsonNode> ReadRealmData(ClientWebSocket socket)
    {
        // Only messages with the number of a key-value notice are parsed, and only their first
        // entry is looked at. Its value is itself JSON inside a string and needs a second parse.
        // Anything else leads to another call, which waits for the next message.
        var message = await TestClient.ReadNext(socket);
        return message.Number == (int)Shell.Pb3.Proto.Types.No.AckNoticeKv
            && JsonNode.Parse(message.Text)!["kv"]![0]! is var change && change.Text("k") == "ancientView"
            ? JsonNode.Parse(change.Text("v"))!
            : await ReadRealmData(socket);
    }

    /// <summary>
    /// The deeds are counted directly, without marches, so where the lord is at the time of the
    /// call decides whether they count for the realm.
    /// </summary>
    private static void RecordHunts(TestGame game, int times) =>
        game.InTransaction(tx => tx.GetPlayer(1).CountDeed(Deed.Hunt, times, "2"));
}
