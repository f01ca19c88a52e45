using System.Text.Json.Nodes;
using No = Shell.Pb3.Proto.Types.No;

namespace Movra.Server.Tests;

public class RallyTests
{
    private const int Day = 86400, Wait = 300;

    [Theory]
    [InlineData("dissolved", true)]
    [InlineData("leader leaves", false)]
    [InlineData("leader leaves", true)]
    [InlineData("leader's wall falls", false)]
    [InlineData("leader's wall falls", true)]
    [InlineData("target moves", false)]
    [InlineData("target moves", true)]
    [InlineData("target shields", true)]
    public async Task A_rally_that_ends_without_a_battle_sends_everybody_home_whole(string end, bool isOnItsWay)
    {
        await using var game = await TestGame.Start(stage: "late");
        var victim = game.InTurn(turn => turn.Lords.Where("kingdom = 1 AND id > 1 AND alliance = 0 LIMIT 1")[0]);
        Call(game, victim.Place);
        game.Wait(isOnItsWay ? Wait + 1 : 61);
        var lords =
            game.InTurn(turn => Rally.All(turn).Single().Members.Select(march => march.Owner).Append(1).ToList());
        var before = game.InTurn(turn => lords.ConvertAll(lord => Count(turn, lord, "sum")));

        game.InTurn(turn =>
        {
            if (end == "dissolved")
                Rally.All(turn)[0].CallOff();
            else if (end == "leader leaves")
                turn.PlayerOf(1).Alliance!.Remove(turn.PlayerOf(1));
            else if (end == "leader's wall falls")
                new StayAbroad(turn.PlayerOf(1)).Leave();
            else if (end == "target moves")
                turn.PlayerOf(victim.Id).MoveTo(turn.Cells.FreeNear(victim.Place)!.Value);
            else
                turn.PlayerOf(victim.Id).SetTimedBuff(Protection.Shield, 1, turn.Now + Day);
        });
        var left = game.InTurn(turn => Rally.All(turn).Count);
        game.Wait(Day);

        Assert.Equal((5, end == "target shields" ? 1 : 0), (lords.Count, left));
        Assert.Equal(before, game.InTurn(turn => lords.ConvertAll(lord => Count(turn, lord, "curnum"))));
        Assert.Empty(game.InTurn(turn => turn.Marches.Where("1")));
    }

    [Theory]
    [InlineData(true, "report_rally_off")]
    [InlineData(false, "report_rally_missed")]
    public async Task Who_took_part_hears_why_his_army_comes_home(bool isDissolved, string letter)
    {
        await using var game = await TestGame.Start(stage: "late");
        var letters = game.InTurn(turn =>
        {
            var lord = turn.PlayerOf(1);
            var ally = turn.PlayerOf(
                turn.Lords.Where("id > 1 AND alliance = @0 AND castle > 8", lord.AllianceId)[0].Id);
            turn.Marches.Send(ally, MarchType.Rally,
                turn.Lords.Where("kingdom = 1 AND id > 1 AND alliance = 0 LIMIT 1")[0].Place,
                Army.Spare(ally, 100), new JsonObject { ["lastTime"] = Wait, ["onTime"] = 1 });
            var rally = Rally.All(turn).Single();
            turn.Marches.Send(
                lord, MarchType.JoinRally, ally.Place, Army.Spare(lord, 100), new JsonObject { ["massId"] = rally.Id });
            if (isDissolved)
                rally.CallOff();
            else
                rally.SetOut();
            return turn.Rows.Column<string>("SELECT body ->> 'key' FROM letters WHERE body ->> 'key' LIKE 'report_%'");
        });
        Assert.Equal([letter], letters);
    }

    [Theory]
    [InlineData(No.ReqEmbassyRepatriate, """{"type":1}""", No.AckEmbassyHelp)]
    [InlineData(No.ReqEmbassyRepatriate, """{"type":2}""", No.AckEmbassyHelp)]
    [InlineData(No.ReqMoveCityRandPos, """{"itemId":"TRANSFER_RANDOM"}""", No.AckMoveCityPos, "report_moved")]
    [InlineData(No.ReqWonderRepatriate, """{"k":1,"wonderId":510,"uid":"2_1"}""", No.AckWonderDataSync)]
    [InlineData(No.ReqWonderDismiss, """{"k":1,"wonderId":510}""", No.AckWonderDataSync)]
    [InlineData(null, "GroupAction.doQuit", No.AckEmbassyHelp)]
    public async Task A_guest_whose_stay_ends_hears_why(
        No? order, string body, No answer, string letter = "report_dismissed")
    {
        await using var game = await TestGame.Start(stage: "late");
        var alliance = game.InTurn(turn => turn.PlayerOf(1).AllianceId);
        using var guest = await game.Join($$"""{"group":{"gid":"{{alliance}}","status":5} }""");
        var wonder = game.InTurn(turn =>
        {
            Wonder.Find(turn, 1, "510")!.Hand(alliance, 1);
            return Wonder.Find(turn, 1, "510")!.Place;
        });
        if (answer != No.AckWonderDataSync)
        {
            var type = body.Contains('1') ? MarchType.Reinforce : MarchType.Garrison;
            game.Wait(Send(2, type, game.InTurn(turn => turn.PlayerOf(1).Place)));
        }
        else
        {
            game.Wait(Send(1, MarchType.Defend, wonder));
            Send(2, MarchType.Reinforce, wonder);
        }
        using var socket = await game.Client.Connect();
        if (order is { } message)
            await MarchTests.Order(socket, (short)message, body, (int)answer);
        else
            await game.Ok(body);

        var (leg, letters) = game.InTurn(turn => (turn.Marches.Of(2).Single().Leg, turn.Rows.Column<string>(
            "SELECT body ->> 'key' || ' ' || (body -> 'words' ->> 0) FROM letters WHERE player = 2 AND body ->> 'key' IN ('report_dismissed', 'report_moved')")));
        Assert.Equal((Leg.Back, $"{letter} {game.InTurn(turn => turn.PlayerOf(1).Name)}"),
            (leg, Assert.Single(letters)));

        long Send(long lord, MarchType type, Place place) => game.InTurn(turn =>
            turn.Marches.Send(turn.PlayerOf(lord), type, place, Army.Spare(turn.PlayerOf(lord), 100)).End) - game.Now;
    }

    [Fact]
    public async Task A_host_who_signs_in_hears_who_is_in_his_castle()
    {
        await using var game = await TestGame.Start(stage: "late");
        var end = game.InTurn(turn =>
        {
            var host = turn.PlayerOf(1);
            var ally = turn.PlayerOf(
                turn.Lords.Where("id > 1 AND alliance = @0 AND castle > 8", host.AllianceId)[0].Id);
            return turn.Marches.Send(ally, MarchType.Reinforce, host.Place, Army.Spare(ally, 100)).End;
        });
        game.Wait(end - game.Now);

        using var socket = await game.Client.OpenSocket();
        var told = await TestClient.Ask(
            socket, (short)No.ReqGateUserLogin, $$"""{"uidk": "1_1", "ticket": "{{game.Client.Ticket}}"}""");
        while (told.Number != (short)No.AckEmbassyHelp)
            told = await TestClient.Next(socket);
        Assert.NotNull(JsonNode.Parse(told.Payload.Span)!["helpFormation"]);
    }

    [Fact]
    public async Task A_rally_takes_a_lair_and_brings_its_essence_home()
    {
        await using var game = await TestGame.Start(stage: "late");
        var lair = game.InTurn(turn => turn.Cells.FreeNear(turn.PlayerOf(1).Place)!.Value);
        game.InTurn(turn => turn.Cells.Put(new Cell(lair, CellKind.Lair, new JsonObject { ["type"] = 1, ["lv"] = 4 })));
        var gems = game.InTurn(turn => turn.PlayerOf(1).Owned("GEM4_3"));

        Call(game, lair);
        game.Wait(Day);

        Assert.Contains("ESSENCE2",
            game.InTurn(turn => turn.PlayerOf(1).Data["alchemy_data"].Members().Select(slot => slot.Value.Text("id"))));
        Assert.Equal(1, game.InTurn(turn => turn.PlayerOf(1).Owned("GEM4_3")) - gems);
        Assert.Empty(game.InTurn(turn => turn.Marches.Where("1")));
    }

    [Fact]
    public async Task Who_plunders_with_others_is_told_what_his_own_army_brings()
    {
        await using var game = await TestGame.Start(stage: "late");
        var victim = game.InTurn(turn => turn.Lords.Where("kingdom = 1 AND alliance = 0 AND castle = 7")[0]);
        game.InTurn(turn => turn.PlayerOf(victim.Id).Change("R", 1_000_000_000));
        Call(game, victim.Place);
        game.Wait(Wait);
        game.Wait(game.InTurn(turn => Rally.All(turn)[0].Leader.End) - game.Now);

        var (loads, told) = game.InTurn(turn => (turn.Marches.Where("1").ConvertAll(march => march.Load.Number("R")),
            turn.Rows.Column<long>(
                "SELECT body -> 'reward' ->> 'R' FROM letters WHERE player = 1 AND body ->> 'key' = 'report_attack_won'")));
        Assert.True(loads.Count(load => load > 0) > 1);
        Assert.Equal([loads[0]], told);
    }

    [Fact]
    public async Task Reinforcements_fill_the_embassy_and_leave_a_castle_that_moves()
    {
        await using var game = await TestGame.Start(stage: "late");
        var ally = game.InTurn(turn =>
            turn.Lords.Where("id > 1 AND alliance = @0 AND castle > 8", turn.PlayerOf(1).AllianceId)[0]);
        var limit = game.InTurn(turn => new Embassy(turn.PlayerOf(ally.Id)).Limit);

        Send(game, MarchType.Reinforce, ally.Place, limit / 2);
        Send(game, MarchType.Reinforce, ally.Place, limit / 2);
        Assert.Equal(
            "Maincity_204", Assert.Throws<Refusal>(() => Send(game, MarchType.Reinforce, ally.Place, 100)).Code);
        game.Wait(Day);
        Assert.Equal(2, game.InTurn(turn => Assault.Defenders(turn, turn.Cells.At(ally.Place)).Count));
        game.InTurn(turn => turn.PlayerOf(ally.Id).MoveTo(turn.Cells.FreeNear(ally.Place)!.Value));
        game.Wait(Day);

        Assert.Equal(0, game.InTurn(turn => Count(turn, 1, "march")));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Who_keeps_the_great_wonder_for_its_time_is_crowned(bool stays)
    {
        await using var game = await TestGame.Start(stage: "late", during: "WONDER_GREAT");
        var (place, usurper) = game.InTurn(turn =>
        {
            var (great, rival) = (Great(turn), turn.PlayerOf(Wonder.Find(turn, 1, "202")!.HolderLord));
            great.Hand(rival.AllianceId, rival.Id);
            Throne.Crown(rival);
            return (great.Place, rival.Id);
        });
        Assert.Equal("msg_wonder_peace", game.InTurn(turn => Wonder.Find(turn, 1, "301")!.Obstacle(turn.PlayerOf(1))));
        var diamonds = game.InTurn(turn => turn.PlayerOf(1).Owned("D"));

        Call(game, place);
        game.Wait(Wait);
        game.Wait(game.InTurn(turn => Rally.All(turn)[0].Leader.End) - game.Now);
        Assert.Equal((5, 1, usurper),
            game.InTurn(turn => (Great(turn).Garrison.Count, Great(turn).HolderLord, Throne.KingOf(turn, 1))));
        if (!stays)
            game.InTurn(turn => Great(turn).Dismiss());
        game.Wait(3600);

        game.InTurn(turn =>
        {
            var (lord, titles) =
                (turn.PlayerOf(1), ((long[])[1, usurper]).Select(id => turn.PlayerOf(id).Data.Int("lord.titleId")));
            Assert.Equal(stays ? [1, 0] : (int[])[0, 1], titles);
            Assert.Equal((!stays, stays ? 2000 : 0), (Great(turn).IsOpen, lord.Owned("D") - diamonds));
            Assert.DoesNotContain(Great(turn).Garrison, march => march.Owner == 1);
            Assert.Equal(stays ? 2 : 0, Great(turn).Buffs.Count());
        });

        static Wonder Great(Turn turn) => Wonder.Find(turn, 1, Wonder.GreatOne)!;
    }

    [Fact]
    public async Task Seeded_lords_rally_on_both_sides_and_a_defender_does_not_see_their_soldiers()
    {
        await using var game = await TestGame.Start(stage: "mid");
        using var socket = await game.Client.OpenSocket();
        await TestClient.Ask(socket, 1010, $$"""{"uidk":"1_1","ticket":"{{game.Client.Ticket}}"}""");
        var seen = new List<JsonNode?>();

        for (var pause = 0; pause < 24; pause++)
        {
            game.Wait(300);
            seen.AddRange(game.InTurn(turn => Rally.ListOf(turn, turn.PlayerOf(1).AllianceId))["massList"]!.AsArray());
        }

        Assert.Contains(seen, rally => rally.Text("beAttack.bossId") != "" && rally.At("publisher.soldier") != null);
        Assert.Contains(seen, rally => rally.Number("beAttack.total") > 0 && rally.At("publisher.soldier") == null);
        Assert.InRange(game.InTurn(turn => new Embassy(turn.PlayerOf(1)).Reinforcements), 1, long.MaxValue);
    }

    [Fact]
    public async Task A_rally_on_its_way_is_seen_as_an_attack_of_all_who_then_strike()
    {
        await using var game = await TestGame.Start(
            """{"maincity":{"building_list":{"8":{"build_id":"B13","build_lv":30}}}}""", "late");
        game.InTurn(turn =>
        {
            var place = turn.PlayerOf(1).Place;
            var leader = turn.PlayerOf(turn.Lords.Where(
                "kingdom = 1 AND alliance NOT IN (0, @0) ORDER BY castle DESC LIMIT 1",
                turn.PlayerOf(1).AllianceId)[0].Id);
            var ally = turn.PlayerOf(turn.Lords.Where(
                "kingdom = 1 AND alliance = @0 AND castle > 20 ORDER BY castle LIMIT 1", leader.AllianceId)[0].Id);
            var hero = leader.Heroes.Select(static hero => hero.Id).First(hero => ally.FindHero(hero) != null);
            var rally = turn.Marches.Send(
                leader, MarchType.Rally, place, Army.Spare(leader, 1000) with { Heroes = [hero] },
                new JsonObject { ["lastTime"] = Wait, ["onTime"] = 0 });
            turn.Marches.Send(
                ally, MarchType.JoinRally, leader.Place, Army.Spare(ally, 1000) with { Heroes = [hero] },
                new JsonObject { ["massId"] = rally.MassId });
        });
        while (game.InTurn(turn => Rally.All(turn).Single().Gathers))
            game.Wait(Wait);

        var seen = (await game.Ok("AttackAction.getArmyInfoLog"))["log"]!.AsArray()
            .Single(static seen => seen.Int("type") == (int)Warning.Attack)!["offensive"];
        game.Wait(seen.Number("end_time") - game.Now);
        var struck = game.InTurn(turn => Rows.Tree(turn.Rows.Value<string>(
            "SELECT body -> 'report' FROM letters WHERE player = 1 AND body ->> 'key' LIKE 'report_defence_%'")))
            ["attackers"]!.AsArray();
        Assert.True(struck.Count > 2);
        Assert.Equal((struck.Sum(static force => force!["soldiers"].Amounts().Sum(static kind => kind.Amount)), 2, 1),
            (seen.Number("soldier_num"), seen.Int("hero_num"), seen.At("hero").Members().Count()));
    }

    private static long Count(Turn turn, long lord, string state) =>
        turn.PlayerOf(lord).Soldiers.Sum(kind => kind.Value.Number(state));

    private static void Call(TestGame game, Place target) =>
        Send(game, MarchType.Rally, target, 12000, new JsonObject { ["lastTime"] = Wait, ["onTime"] = 1 });

    private static void Send(TestGame game, MarchType type, Place to, long soldiers, JsonObject? order = null) =>
        game.InTurn(turn =>
            turn.Marches.Send(turn.PlayerOf(1), type, to, Army.Spare(turn.PlayerOf(1), soldiers), order));
}
