using System.Text.Json.Nodes;
using No = Shell.Pb3.Proto.Types.No;

namespace Movra.Server.Tests;

public class RallyTests
{
    private const int Day = 86400, GatheringSeconds = 300;

    [Theory]
    [InlineData("dissolved", true)]
    [InlineData("leader leaves", false)]
    [InlineData("leader leaves", true)]
    [InlineData("leader's wall falls", false)]
    [InlineData("leader's wall falls", true)]
    [InlineData("target moves", false)]
    [InlineData("target moves", true)]
    [InlineData("target shields", true)]
    public async Task A_rally_that_ends_without_a_battle_sends_everybody_home_without_losses(string reason,
        bool hasSetOut)
    {
        await using var game = await TestGame.Start(startingState: "late");
        var victim = game.InTransaction(tx => tx.Lords.Where("kingdom = 1 AND id > 1 AND alliance = 0 LIMIT 1")[0]);
        CallRally(game, victim.Place);
        game.Advance(hasSetOut ? GatheringSeconds + 1 : 61);
        var lordIds =
            game.InTransaction(tx =>
                Rally.All(tx).Single().MemberArmies.Select(march => march.OwnerId).Append(1).ToList());
        var before = game.InTransaction(tx => lordIds.ConvertAll(lordId => CountSoldiers(tx, lordId, "sum")));

        game.InTransaction(tx =>
        {
            if (reason == "dissolved")
                Rally.All(tx)[0].CallOff();
            else if (reason == "leader leaves")
                tx.GetPlayer(1).Alliance!.Remove(tx.GetPlayer(1));
            else if (reason == "leader's wall falls")
                new StayAbroad(tx.GetPlayer(1)).ForceToMove();
            else if (reason == "target moves")
                tx.GetPlayer(victim.Id).MoveTo(tx.Cells.NearestFreePlace(victim.Place)!.Value);
            else
                tx.GetPlayer(victim.Id).SetTimedBuff(Protection.Shield, 1, tx.Now + Day);
        });
        var ralliesLeft = game.InTransaction(tx => Rally.All(tx).Count);
        game.Advance(Day);

        Assert.Equal((5, reason == "target shields" ? 1 : 0), (lordIds.Count, ralliesLeft));
        Assert.Equal(before,
            game.InTransaction(tx => lordIds.ConvertAll(lordId => CountSoldiers(tx, lordId, "curnum"))));
        Assert.Empty(game.InTransaction(tx => tx.Marches.Where("1")));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task A_rally_is_against_the_alliance_that_holds_its_target_now(bool isCastle)
    {
        await using var game = await TestGame.Start(startingState: "late");
        using var socket = await game.Client.Connect();
        var (target, rivalId) = game.InTransaction(tx =>
        {
            var alliance = tx.GetPlayer(1).Alliance!;
            var strangers = tx.Lords.Where("kingdom = 1 AND alliance NOT IN (0, @0) ORDER BY castle DESC", alliance.Id);
            var place = isCastle ? tx.Lords.Where("id > 1 AND alliance = @0 LIMIT 1", alliance.Id)[0].Place
                : Territory.SitesOf(alliance)[0].Place;
            Send(tx, strangers[0].Id, MarchType.Rally, place);
            return (place, strangers.Find(lord => lord.AllianceId != strangers[0].AllianceId)!.Id);
        });
        Assert.Equal(1, await ReadRallyCount());

        game.InTransaction(tx =>
        {
            if (isCastle)
                tx.GetPlayer(rivalId).Alliance!.Admit(tx.GetPlayer(tx.Cells.At(target).OwnerId));
            else
                Site.At(tx, target)!.Attack([Send(tx, rivalId, MarchType.Attack, target)]);
        });
        Assert.Equal(0, await ReadRallyCount());
        Assert.Single(game.InTransaction(tx => Rally.ListOf(tx, tx.GetPlayer(rivalId).AllianceId))["massList"]!
            .AsArray());

        game.InTransaction(tx =>
        {
            if (isCastle)
                tx.GetPlayer(1).Alliance!.Admit(tx.GetPlayer(tx.Cells.At(target).OwnerId));
            else
                Site.At(tx, target)!.Dismiss();
        });
        Assert.Equal(1, await ReadRallyCount());

        static March Send(Transaction tx, long lord, MarchType type, Place place) => tx.Marches.Send(
            tx.GetPlayer(lord), type, place, Army.FromSpareSoldiers(tx.GetPlayer(lord), 100),
            new JsonObject { ["lastTime"] = GatheringSeconds });

        async Task<int> ReadRallyCount()
        {
            var message = await TestClient.ReadNext(socket);
            while (message.Number != (short)No.AckMassGroupwarView)
                message = await TestClient.ReadNext(socket);
            return JsonNode.Parse(message.Text)!["massList"]!.AsArray().Count;
        }
    }

    [Theory]
    [InlineData(true, "report_rally_off")]
    [InlineData(false, "report_rally_missed")]
    public async Task Members_of_a_rally_are_told_why_their_armies_return(bool isDissolved, string mailKey)
    {
        await using var game = await TestGame.Start(startingState: "late");
        var mails = game.InTransaction(tx =>
        {
            var lord = tx.GetPlayer(1);
            var ally = tx.GetPlayer(
                tx.Lords.Where("id > 1 AND alliance = @0 AND castle > 8", lord.AllianceId)[0].Id);
            tx.Marches.Send(ally, MarchType.Rally,
                tx.Lords.Where("kingdom = 1 AND id > 1 AND alliance = 0 LIMIT 1")[0].Place,
                Army.FromSpareSoldiers(ally, 100), new JsonObject { ["lastTime"] = GatheringSeconds, ["onTime"] = 1 });
            var rally = Rally.All(tx).Single();
            tx.Marches.Send(
                lord, MarchType.JoinRally, ally.Place, Army.FromSpareSoldiers(lord, 100),
                new JsonObject { ["massId"] = rally.Id });
            if (isDissolved)
                rally.CallOff();
            else
                rally.SetOut();
            return tx.Sql.Column<string>("SELECT body ->> 'key' FROM letters WHERE body ->> 'key' LIKE 'report_%'");
        });
        Assert.Equal([mailKey], mails);
    }

    [Theory]
    [InlineData(No.ReqEmbassyRepatriate, """{"type":1}""", No.AckEmbassyHelp)]
    [InlineData(No.ReqEmbassyRepatriate, """{"type":2}""", No.AckEmbassyHelp)]
    [InlineData(No.ReqMoveCityRandPos, """{"itemId":"TRANSFER_RANDOM"}""", No.AckMoveCityPos, "report_moved")]
    [InlineData(No.ReqWonderRepatriate, """{"k":1,"wonderId":510,"uid":"2_1"}""", No.AckWonderDataSync)]
    [InlineData(No.ReqWonderDismiss, """{"k":1,"wonderId":510}""", No.AckWonderDataSync)]
    [InlineData(null, "GroupAction.doQuit", No.AckEmbassyHelp)]
    public async Task A_guest_is_told_why_his_army_was_sent_home(
        No? request, string body, No reply, string mailKey = "report_dismissed")
    {
        await using var game = await TestGame.Start(startingState: "late");
        var allianceId = game.InTransaction(tx => tx.GetPlayer(1).AllianceId);
        using var guest = await game.AddPlayer($$"""{"group":{"gid":"{{allianceId}}","status":5} }""");
        var wonderPosition = game.InTransaction(tx =>
        {
            Wonder.Find(tx, 1, "510")!.TransferTo(allianceId, 1);
            return Wonder.Find(tx, 1, "510")!.Place;
        });
        if (reply != No.AckWonderDataSync)
        {
            var type = body.Contains('1') ? MarchType.Reinforce : MarchType.Garrison;
            game.Advance(Send(2, type, game.InTransaction(tx => tx.GetPlayer(1).Place)));
        }
        else
        {
            game.Advance(Send(1, MarchType.Defend, wonderPosition));
            Send(2, MarchType.Reinforce, wonderPosition);
        }
        using var socket = await game.Client.Connect();
        if (request is { } message)
            await MarchTests.Request(socket, (short)message, body, (int)reply);
        else
            await game.CallOk(body);

        var (phase, mails) = game.InTransaction(tx => (tx.Marches.Of(2).Single().Phase, tx.Sql.Column<string>(
            "SELECT body ->> 'key' || ' ' || (body -> 'words' ->> 0) FROM letters WHERE player = 2 AND body ->> 'key' IN ('report_dismissed', 'report_moved')")));
        Assert.Equal((MarchPhase.Back, $"{mailKey} {game.InTransaction(tx => tx.GetPlayer(1).Name)}"),
            (phase, Assert.Single(mails)));

        long Send(long lord, MarchType type, Place place) => game.InTransaction(tx =>
            tx.Marches.Send(tx.GetPlayer(lord), type, place, Army.FromSpareSoldiers(tx.GetPlayer(lord), 100))
                .End) - game.Now;
    }

    [Theory]
    [InlineData(new long[] { 2, 2, 1, 1 }, new long[] { 1 })]
    [InlineData(new long[] { 2, 1, 2, 1 }, new long[] { 1, 2 })]
    [InlineData(new long[] { 1, 2, 2, 1 }, new long[] { 1, 2 })]
    public async Task The_new_leader_of_a_wonder_sends_home_only_armies_that_were_there_when_he_set_out(
        long[] lords, long[] garrison)
    {
        await using var game = await TestGame.Start(startingState: "late");
        var allianceId = game.InTransaction(tx => tx.GetPlayer(1).AllianceId);
        using var ally = await game.AddPlayer($$"""{"group":{"gid":"{{allianceId}}","status":5} }""");
        game.InTransaction(tx => Wonder.Find(tx, 1, "510")!.TransferTo(allianceId, 1));
        // Each lord's army first sets out, then is sped up and arrives.
        foreach (var lord in lords)
        {
            game.Advance(1);
            game.InTransaction(tx =>
            {
                var wonder = Wonder.Find(tx, 1, "510")!;
                if (tx.Marches.Of(lord) is [var march])
                {
                    tx.Marches.SpeedUp(march, 0.9);
                    march.Handler.OnArrived(march, wonder.Cell);
                }
                else
                {
                    tx.Marches.Send(tx.GetPlayer(lord), lord == 1 ? MarchType.Defend : MarchType.Reinforce,
                        wonder.Place, Army.FromSpareSoldiers(tx.GetPlayer(lord), 100));
                }
            });
        }
        Assert.Equal(garrison, game.InTransaction(tx =>
            Wonder.Find(tx, 1, "510")!.Garrison.Select(static march => march.OwnerId)));
    }

    [Fact]
    public async Task A_host_who_signs_in_is_told_who_reinforces_his_castle()
    {
        await using var game = await TestGame.Start(startingState: "late");
        var end = game.InTransaction(tx =>
        {
            var host = tx.GetPlayer(1);
            var ally = tx.GetPlayer(
                tx.Lords.Where("id > 1 AND alliance = @0 AND castle > 8", host.AllianceId)[0].Id);
            return tx.Marches.Send(ally, MarchType.Reinforce, host.Place, Army.FromSpareSoldiers(ally, 100)).End;
        });
        game.Advance(end - game.Now);

        using var socket = await game.Client.OpenSocket();
        var message = await TestClient.Request(
            socket, (short)No.ReqGateUserLogin, $$"""{"uidk": "1_1", "ticket": "{{game.Client.Ticket}}"}""");
        while (message.Number != (short)No.AckEmbassyHelp)
            message = await TestClient.ReadNext(socket);
        Assert.NotNull(JsonNode.Parse(message.Payload.Span)!["helpFormation"]);
    }

    [Fact]
    public async Task A_rally_takes_a_lair_and_brings_its_essence_home()
    {
        await using var game = await TestGame.Start(startingState: "late");
        var lairPosition = game.InTransaction(tx => tx.Cells.NearestFreePlace(tx.GetPlayer(1).Place)!.Value);
        game.InTransaction(tx =>
            tx.Cells.Put(new Cell(lairPosition, CellKind.Lair, new JsonObject { ["type"] = 1, ["lv"] = 4 })));
        var gems = game.InTransaction(tx => tx.GetPlayer(1).GetOwnedAmount("GEM4_3"));

        CallRally(game, lairPosition);
        game.Advance(Day);

        Assert.Contains("ESSENCE2",
            game.InTransaction(tx =>
                tx.GetPlayer(1).Data["alchemy_data"].Members().Select(slot => slot.Value.Text("id"))));
        Assert.Equal(1, game.InTransaction(tx => tx.GetPlayer(1).GetOwnedAmount("GEM4_3")) - gems);
        Assert.Empty(game.InTransaction(tx => tx.Marches.Where("1")));
    }

    [Fact]
    public async Task The_report_of_a_rally_shows_only_the_loot_of_the_players_own_army()
    {
        await using var game = await TestGame.Start(startingState: "late");
        var victim = game.InTransaction(tx => tx.Lords.Where("kingdom = 1 AND alliance = 0 AND castle = 7")[0]);
        game.InTransaction(tx => tx.GetPlayer(victim.Id).ChangeGoods("R", 1_000_000_000));
        CallRally(game, victim.Place);
        game.Advance(GatheringSeconds);
        game.Advance(game.InTransaction(tx => Rally.All(tx)[0].Leader.End) - game.Now);

        var (loads, reported) =
            game.InTransaction(tx => (tx.Marches.Where("1").ConvertAll(march => march.Cargo.Long("R")),
            tx.Sql.Column<long>(
                "SELECT body -> 'reward' ->> 'R' FROM letters WHERE player = 1 AND body ->> 'key' = 'report_attack_won'")));
        Assert.True(loads.Count(load => load > 0) > 1);
        Assert.Equal([loads[0]], reported);
    }

    [Fact]
    public async Task Reinforcements_fill_the_embassy_and_leave_a_castle_that_moves()
    {
        await using var game = await TestGame.Start(startingState: "late");
        var ally = game.InTransaction(tx =>
            tx.Lords.Where("id > 1 AND alliance = @0 AND castle > 8", tx.GetPlayer(1).AllianceId)[0]);
        var limit = game.InTransaction(tx => new Embassy(tx.GetPlayer(ally.Id)).Limit);

        Send(game, MarchType.Reinforce, ally.Place, limit / 2);
        Send(game, MarchType.Reinforce, ally.Place, limit / 2);
        Assert.Equal(
            "Maincity_204",
            Assert.Throws<RefusalException>(() => Send(game, MarchType.Reinforce, ally.Place, 100)).Code);
        game.Advance(Day);
        Assert.Equal(2, game.InTransaction(tx => Assault.Defenders(tx, tx.Cells.At(ally.Place)).Count));
        game.InTransaction(tx => tx.GetPlayer(ally.Id).MoveTo(tx.Cells.NearestFreePlace(ally.Place)!.Value));
        game.Advance(Day);

        Assert.Equal(0, game.InTransaction(tx => CountSoldiers(tx, 1, "march")));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Holding_the_great_wonder_long_enough_makes_a_lord_king(bool isHeld)
    {
        await using var game = await TestGame.Start(startingState: "late", runningEvent: "WONDER_GREAT");
        var (place, usurperId) = game.InTransaction(tx =>
        {
            var (greatWonder, rival) = (FindGreatWonder(tx), tx.GetPlayer(Wonder.Find(tx, 1, "202")!.LeaderId));
            greatWonder.TransferTo(rival.AllianceId, rival.Id);
            Throne.Crown(rival);
            return (greatWonder.Place, rival.Id);
        });
        Assert.Equal("msg_wonder_peace",
            game.InTransaction(tx => Wonder.Find(tx, 1, "301")!.RefusalFor(tx.GetPlayer(1))));
        var diamonds = game.InTransaction(tx => tx.GetPlayer(1).GetOwnedAmount("D"));

        CallRally(game, place);
        game.Advance(GatheringSeconds);
        game.Advance(game.InTransaction(tx => Rally.All(tx)[0].Leader.End) - game.Now);
        Assert.Equal((5, 1, usurperId),
            game.InTransaction(tx =>
                (FindGreatWonder(tx).Garrison.Count, FindGreatWonder(tx).LeaderId, Throne.KingOf(tx, 1))));
        if (!isHeld)
            game.InTransaction(tx => FindGreatWonder(tx).Dismiss());
        game.Advance(3600);

        game.InTransaction(tx =>
        {
            var (lord, titles) =
                (tx.GetPlayer(1), ((long[])[1, usurperId]).Select(id => tx.GetPlayer(id).Data.Int("lord.titleId")));
            Assert.Equal(isHeld ? [1, 0] : (int[])[0, 1], titles);
            Assert.Equal(
                (!isHeld, isHeld ? 2000 : 0), (FindGreatWonder(tx).IsOpen, lord.GetOwnedAmount("D") - diamonds));
            Assert.DoesNotContain(FindGreatWonder(tx).Garrison, march => march.OwnerId == 1);
            Assert.Equal(isHeld ? 2 : 0, FindGreatWonder(tx).Buffs.Count());
        });

        static Wonder FindGreatWonder(Transaction tx) => Wonder.Find(tx, 1, Wonder.GreatWonderId)!;
    }

    [Fact]
    public async Task NPCs_rally_on_both_sides_and_a_defender_does_not_see_their_soldiers()
    {
        await using var game = await TestGame.Start(startingState: "mid");
        using var socket = await game.Client.OpenSocket();
        await TestClient.Request(socket, 1010, $$"""{"uidk":"1_1","ticket":"{{game.Client.Ticket}}"}""");
        var visibleRallies = new List<JsonNode?>();

        for (var i = 0; i < 24; i++)
        {
            game.Advance(300);
            visibleRallies.AddRange(
                game.InTransaction(tx => Rally.ListOf(tx, tx.GetPlayer(1).AllianceId))["massList"]!.AsArray());
        }

        Assert.Contains(visibleRallies, rally =>
            rally.Text("beAttack.bossId") != "" && rally.At("publisher.soldier") != null);
        Assert.Contains(visibleRallies, rally =>
            rally.Long("beAttack.total") > 0 && rally.At("publisher.soldier") == null);
        Assert.InRange(game.InTransaction(tx => new Embassy(tx.GetPlayer(1)).ReinforcementCount), 1, long.MaxValue);
    }

    [Fact]
    public async Task The_warning_of_a_rally_counts_all_armies_that_will_attack()
    {
        await using var game = await TestGame.Start(
            """{"maincity":{"building_list":{"8":{"build_id":"B13","build_lv":30}}}}""", "late");
        game.InTransaction(tx =>
        {
            var place = tx.GetPlayer(1).Place;
            var leader = tx.GetPlayer(tx.Lords.Where(
                "kingdom = 1 AND alliance NOT IN (0, @0) ORDER BY castle DESC LIMIT 1",
                tx.GetPlayer(1).AllianceId)[0].Id);
            var ally = tx.GetPlayer(tx.Lords.Where(
                "kingdom = 1 AND alliance = @0 AND castle > 20 ORDER BY castle LIMIT 1", leader.AllianceId)[0].Id);
            var hero = leader.Heroes.Select(static hero => hero.Id).First(hero => ally.FindHero(hero) != null);
            var rally = tx.Marches.Send(
                leader, MarchType.Rally, place, Army.FromSpareSoldiers(leader, 1000) with { Heroes = [hero] },
                new JsonObject { ["lastTime"] = GatheringSeconds, ["onTime"] = 0 });
            tx.Marches.Send(
                ally, MarchType.JoinRally, leader.Place, Army.FromSpareSoldiers(ally, 1000) with { Heroes = [hero] },
                new JsonObject { ["massId"] = rally.RallyId });
        });
        while (game.InTransaction(tx => Rally.All(tx).Single().IsGathering))
            game.Advance(GatheringSeconds);

        var warning = (await game.CallOk("AttackAction.getArmyInfoLog"))["log"]!.AsArray()
            .Single(static entry => entry.Int("type") == (int)MarchAlert.Attack)!["offensive"];
        game.Advance(warning.Long("end_time") - game.Now);
        var attackers = game.InTransaction(tx => SqlSession.ParseJson(tx.Sql.Value<string>(
            "SELECT body -> 'report' FROM letters WHERE player = 1 AND body ->> 'key' LIKE 'report_defence_%'")))
            ["attackers"]!.AsArray();
        Assert.True(attackers.Count > 2);
        Assert.Equal(
            (attackers.Sum(static force => force!["soldiers"].Amounts().Sum(static kind => kind.Amount)), 2, 1),
            (warning.Long("soldier_num"), warning.Int("hero_num"), warning.At("hero").Members().Count()));
    }

    private static long CountSoldiers(Transaction tx, long lordId, string state) =>
        tx.GetPlayer(lordId).Soldiers.Sum(kind => kind.Value.Long(state));

    private static void CallRally(TestGame game, Place target) =>
        Send(game, MarchType.Rally, target, 12000, new JsonObject { ["lastTime"] = GatheringSeconds, ["onTime"] = 1 });

    private static void Send(TestGame game, MarchType type, Place target, long soldiers,
        JsonObject? rallyOptions = null) =>
        game.InTransaction(tx =>
            tx.Marches.Send(tx.GetPlayer(1), type, target, Army.FromSpareSoldiers(tx.GetPlayer(1), soldiers),
                rallyOptions));
}
