using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

public class TerritoryTests
{
    private const short Build = 1147, View = 1148, Remove = 1155, Mend = 1156, Back = 1159, Burn = 1218;
    private const int Hour = 3600, Day = 86400;

    [Theory]
    [InlineData("late", "UB9", "beside", "")]
    [InlineData("mid", "UB9", "beside", "msg_leaderNofficer_only")]
    [InlineData("late", "UB9", "far", "msg_flag_clan_rule")]
    [InlineData("late", "UB9", "inside", "msg_flag_clan_rule2")]
    [InlineData("late", "UB9", "castle", "msg_build_inspace")]
    [InlineData("late", "UB1", "far", "msg_site_exists")]
    [InlineData("late", "UB10", "far", "msg_site_locked")]
    [InlineData("late", "UB11", "far", "msg_site_locked")]
    [InlineData("late", "UB3", "far", "msg_no_inTerritory")]
    [InlineData("late", "UB3", "inside", "")]
    [InlineData("late", "UB99", "far", "msg_impossible_check")]
    public async Task A_building_is_paid_for_where_it_may_stand(string stage, string id, string where, string refusal)
    {
        await using var game = await TestGame.Start(stage: stage);
        var (place, wood) = game.InTurn(turn => (Find(turn, where), Own(turn).Stock("U_WOOD")));

        Assert.Equal(refusal, await Order(game, Build, place, $""" "buildId":"{id}" """));

        Assert.Equal((refusal == "", refusal == ""),
            game.InTurn(turn => (Site.At(turn, place) != null, Own(turn).Stock("U_WOOD") < wood)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Armies_that_join_keep_to_the_limits_together(bool isAtWonder)
    {
        await using var game = await TestGame.Start(stage: "late", during: "WONDER_SMALL");
        game.InTurn(turn =>
        {
            var (lord, place) = (turn.PlayerOf(1), turn.Cells.FreeNear(turn.PlayerOf(1).Place)!.Value);
            var (heroes, limit) = (lord.Heroes.Select(static hero => hero.Id).ToList(), (int)lord.HeroLimit);
            if (isAtWonder)
            {
                var wonder = Wonder.AllOf(turn, 1)
                    .First(static wonder => wonder is { IsOpen: true, EndsInPeace: true });
                wonder.Hand(lord.AllianceId, lord.Id);
                place = wonder.Place;
            }
            else
            {
                Site.Found(lord.Alliance!, place, Territory.Fort);
            }
            var first = Send(heroes[..limit]);
            // At the wonder it is still on its way.
            if (!isAtWonder)
                first.Kind.Arrive(first, turn.Cells.At(place));
            else
                Assert.True(Wonder.Of(turn, turn.Cells.At(place)).Room > 0);

            Assert.Equal("msg_too_many_heroes", Assert.Throws<Refusal>(() => Send(heroes[limit..(limit + 1)])).Code);
            Send([]);

            March Send(List<string> leaders) => turn.Marches.Send(
                lord, isAtWonder ? MarchType.Reinforce : MarchType.Build, place,
                new Army([(lord.SoldiersAtHome[0].Id, 10)], leaders));
        });
    }

    [Fact]
    public async Task Allies_join_the_work_and_everybody_comes_home_from_new_land()
    {
        await using var game = await TestGame.Start(stage: "late");
        var (place, home, flags, coins) = game.InTurn(turn =>
            (Find(turn, "beside"), AtHome(turn), Own(turn).Data.Int("goals.3"), turn.PlayerOf(1).AllianceCoins));
        await Order(game, Build, place, """ "buildId":"UB9" """);

        game.Wait(game.InTurn(turn => Send(turn, MarchType.Build, place, 100).End) - game.Now);
        game.Wait(game.InTurn(turn => Send(turn, MarchType.JoinBuilding, place, 50).End) - game.Now);
        game.Wait(61);
        var (view, holder) =
            game.InTurn(turn => (Site.At(turn, place)!.View(Own(turn).Id), new Claims(turn).AllianceAt(place)));
        game.Wait(Hour);

        Assert.Equal((150, 3, 0L), (view.Int("publisher.sum"), view["participant"]!.AsArray().Count, holder));
        game.InTurn(turn =>
        {
            Assert.Equal((Own(turn).Id, flags + 1, home),
                (new Claims(turn).AllianceAt(place), Own(turn).Data.Int("goals.3"), AtHome(turn)));
            Assert.InRange(turn.PlayerOf(1).AllianceCoins - coins, 300, 1200);
            Assert.Empty(turn.Marches.Where("1"));
        });
    }

    [Fact]
    public async Task Who_has_to_leave_a_fort_to_an_allys_garrison_hears_it()
    {
        await using var game = await TestGame.Start(stage: "late");
        using var guest = await game.Join(
            $$"""{"group":{"gid":"{{game.InTurn(static turn => Own(turn).Id)}}","status":5} }""");
        game.InTurn(static turn =>
        {
            var fort = turn.Cells.FreeNear(turn.PlayerOf(1).Place)!.Value;
            Site.Found(Own(turn), fort, Territory.Fort);
            foreach (var (lord, type) in ((long, MarchType)[])[(2, MarchType.JoinBuilding), (1, MarchType.Defend)])
            {
                var march =
                    turn.Marches.Send(turn.PlayerOf(lord), type, fort, Army.Spare(turn.PlayerOf(lord), 100));
                march.Kind.Arrive(march, turn.Cells.At(fort));
            }
        });
        Assert.Equal(["report_dismissed"], game.InTurn(static turn => turn.Rows.Column<string>(
            "SELECT body ->> 'key' FROM letters WHERE player = 2 AND body ->> 'key' LIKE 'report_%'")));
    }

    [Fact]
    public async Task Flags_lose_their_force_with_their_fort_and_an_idle_site_is_given_up()
    {
        await using var game = await TestGame.Start(stage: "late");
        var (fort, site) = game.InTurn(turn => (Fort(Own(turn)).Place, Find(turn, "beside")));
        await Order(game, Build, site, """ "buildId":"UB9" """);

        Assert.Equal("", await Order(game, Remove, fort));
        game.Wait(Day);

        var flags = (await game.Ok("GroupAction.groupBuildView"))["flag"]!.AsArray();
        Assert.NotEmpty(flags);
        Assert.All(flags,
            flag => Assert.Equal((8, 2, 1), (flag.Int("mapTp"), flag.Int("status"), flag.Int("isActivity"))));
        Assert.Equal(
            0, game.InTurn(turn => new Claims(turn).AllianceAt(new Place(1, flags[0].Int("x"), flags[0].Int("y")))));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task A_taken_flag_burns_down_unless_its_enemies_leave(bool stays)
    {
        await using var game = await TestGame.Start(stage: "late");
        var place = game.InTurn(turn =>
        {
            // Its owners have nobody who could strike back.
            var strangers = Alliance.Create(turn, 1, "Strangers", "STR", 0);
            return Site.Found(strangers, Find(turn, "far"), "UB9", isFinished: true).Place;
        });
        game.Wait(game.InTurn(turn => Send(turn, MarchType.Attack, place, 100).End) - game.Now);

        Assert.Equal("", await Order(game, Burn, place, """ "itemId":"UBURN1" """));
        Assert.Equal("msg_leaderNofficer_only", await Order(game, Mend, place, """ "itemId":"UHP1","num":1 """));
        if (!stays)
            await Order(game, Back, place);
        game.Wait(2 * Hour);

        game.InTurn(turn =>
        {
            Assert.Equal(stays ? (null, 0, 1) : (SiteState.Damaged, 6000, 0),
                (Site.At(turn, place)?.State, Site.At(turn, place)?.Hp ?? 0, Own(turn).Data.Int("goals.1")));
            Assert.Empty(turn.Marches.Of(1));
        });
    }

    [Fact]
    public async Task Seeded_owners_drive_a_weak_enemy_off_and_repair_their_fort()
    {
        await using var game = await TestGame.Start(stage: "late");
        var place = game.InTurn(turn => Fort(Alliance.Find(turn, Own(turn).Id % 32 + 1)!).Place);
        game.Wait(game.InTurn(turn => Send(turn, MarchType.Attack, place, 10).End) - game.Now);
        Assert.Equal(SiteState.Burning, game.InTurn(turn => Site.At(turn, place)!.State));

        game.Wait(Day);

        Assert.Equal(
            (SiteState.Whole, 0), game.InTurn(turn => (Site.At(turn, place)!.State, turn.Marches.Where("1").Count)));
    }

    [Fact]
    public async Task A_rally_takes_a_flag_and_all_its_armies_hold_it()
    {
        await using var game = await TestGame.Start(stage: "late");
        var place = game.InTurn(turn =>
            Site.Found(Alliance.Create(turn, 1, "Strangers", "STR", 0), Find(turn, "far"), "UB9", true).Place);
        var order = new JsonObject { ["lastTime"] = TestGame.Table("kelda_aggregation").Number("2") };
        game.InTurn(turn => Send(turn, MarchType.Rally, place, 100, order));

        game.Wait(Hour);

        var view = game.InTurn(turn => Site.At(turn, place)!.View(Own(turn).Id));
        Assert.Equal((3, "1_1"), (view.Int("flagInfo.status"), view.Text("publisher.uid")));
        Assert.NotEmpty(view["participant"]!.AsArray());
        game.Wait(Day);
        Assert.Empty(game.InTurn(turn => turn.Marches.Where("1")));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    [InlineData(true, true)]
    public async Task Who_comes_to_help_where_others_win_meanwhile_reads_why_he_turns_home(
        bool isAtWonder, bool isGuardedBySeededAlly = false)
    {
        await using var game = await TestGame.Start(stage: "late", during: "WONDER_SMALL");
        game.InTurn(turn =>
        {
            var rival = turn.PlayerOf(
                turn.Lords.Where("kingdom = 1 AND alliance NOT IN (0, @0) LIMIT 1", Own(turn).Id)[0].Id);
            rival.ChangeSoldiers("S1", 100_000);
            if (isAtWonder)
            {
                var wonder = Wonder.AllOf(turn, 1).First(static wonder => wonder.IsOpen);
                wonder.Hand(Own(turn).Id, 1);
                if (isGuardedBySeededAlly)
                {
                    var ally = turn.PlayerOf(turn.Lords.Where("id > 1 AND alliance = @0 LIMIT 1", Own(turn).Id)[0].Id);
                    wonder.Admit(turn.Marches.Send(ally, MarchType.Defend, wonder.Place, Army.Spare(ally, 10)), true);
                }
                Send(turn, MarchType.Reinforce, wonder.Place, 10);
                Assert.True(wonder.Storm([Attack(wonder.Place)]));
                Assert.Single(turn.Rows.Column<string>("SELECT body ->> 'key' FROM letters WHERE player = 1"),
                    "report_wonder_lost");
            }
            else
            {
                var site = Site.Found(rival.Alliance!, Find(turn, "far"), "UB9", isFinished: true);
                site.Assault([Send(turn, MarchType.Attack, site.Place, 10)]);
                Send(turn, MarchType.JoinBuilding, site.Place, 10);
                Assert.True(site.Assault([Attack(site.Place)]));
            }
            Assert.Single(turn.Rows.Column<string>("SELECT body FROM letters WHERE player = 1"),
                static letter => letter.Contains("\"report_taken\"", StringComparison.Ordinal));

            March Attack(Place place) =>
                turn.Marches.Send(rival, MarchType.Attack, place, new Army([("S1", 100_000)], []));
        });
    }

    [Fact]
    public async Task A_centre_loses_what_its_gatherers_bring_home_and_a_mine_on_the_land_fills_the_warehouse()
    {
        await using var game = await TestGame.Start(stage: "late");
        var (place, amount, speed) = game.InTurn(turn =>
        {
            var mine = turn.Cells.Where("kingdom = 1 AND kind = 9 AND alliance = 0")
                .First(mine =>
                    !new Claims(turn).Near(mine.Place).Any(claim => Territory.Tiles(claim.Place, mine.Place).Far < 4));
            var (centre, before) =
                (Site.Found(Own(turn), Find(turn, "inside"), "UB3", isFinished: true), Own(turn).Speed("U_WOOD"));
            Site.Found(Own(turn), mine.Place with { X = mine.Place.X + 2 }, "UB2", isFinished: true);
            Territory.Survey(turn, Own(turn).Id, 1);
            Send(turn, MarchType.Gather, centre.Place, 100);
            return (centre.Place, centre.Amount, before);
        });

        game.Wait(Day);

        game.InTurn(turn =>
        {
            Assert.InRange(turn.PlayerOf(1).Tally(Deed.Gather), 1, amount);
            Assert.Equal(amount - turn.PlayerOf(1).Tally(Deed.Gather), Site.At(turn, place)!.Amount);
            Assert.InRange(Own(turn).Speed("U_WOOD") - speed, 900, 2700);
        });
    }

    private static Alliance Own(Turn turn) => turn.PlayerOf(1).Alliance!;

    private static Site Fort(Alliance alliance) =>
        Territory.SitesOf(alliance).First(site => site.Kind == CellKind.Fort);

    private static long AtHome(Turn turn) => turn.PlayerOf(1).SoldiersAtHome.Sum(kind => kind.Amount);

    private static March Send(Turn turn, MarchType type, Place to, int soldiers, JsonObject? order = null) =>
        turn.Marches.Send(
            turn.PlayerOf(1), type, to, new Army([(turn.PlayerOf(1).SoldiersAtHome[0].Id, soldiers)], []), order);

    private static Place Find(Turn turn, string where)
    {
        var (fort, land) = (Fort(Own(turn)).Place, new Territory(Own(turn), 1));
        var (flag, centre) = (turn.Tables["union_build"]["UB9"]!, turn.Tables["union_build"]["UB3"]!);
        return where == "castle" ? turn.PlayerOf(1).Place
            : Terrain.Around(fort.X, fort.Y, 30).Select(at => new Place(1, at.X, at.Y)).First(place => where switch
            {
                "inside" => land.Obstacle(place, centre) == null,
                "beside" => land.Obstacle(place, flag) == null,
                _ => land.Obstacle(place, flag) == "msg_flag_clan_rule",
            });
    }

    /// <summary>Gives the refusal, if there is one.</summary>
    private static async Task<string> Order(TestGame game, short number, Place at, string more = "\"v\":1")
    {
        using var socket = await game.Client.OpenSocket();
        await TestClient.Ask(socket, 1010, $$"""{"uidk":"1_1","ticket":"{{game.Client.Ticket}}"}""");
        var frame = await TestClient.Ask(socket, number, $$"""{"k":1,"x":{{at.X}},"y":{{at.Y}},{{more}}}""");
        while (frame.Number is not (1003 or View + 1))
            frame = await TestClient.Next(socket);
        return JsonNode.Parse(frame.Text).Text("code");
    }
}
