/*
 * Tests how alliance buildings, wonders and mines behave on the map: where they may stand, who may
 * hold, burn or repair them, and what they yield. Each test starts its own game and acts either
 * through Request, which sends a socket message as player 1, or directly on the server's data in a
 * transaction. The clock stands still until Advance moves it and runs the jobs that are due, so a
 * march sent in a transaction is still on its way until then, unless the test calls its arrival or
 * attack by hand.
 */
using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

public class TerritoryTests
{
    /// <summary>
    /// ViewMessage isn't sent itself: Request takes the number after it, 1149, as the sign that the
    /// server has answered.
    /// </summary>
    private const short BuildMessage = 1147, ViewMessage = 1148, RemoveMessage = 1155, RepairMessage = 1156,
        WithdrawMessage = 1159, BurnFasterMessage = 1218;
    private const int Hour = 3600, Day = 86400;

    /// <summary>
    /// The locations come from FindPosition. "inside" is a spot where the centre UB3 is allowed, so
    /// UB3 succeeds there while the flag UB9 is refused.
    /// </summary>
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
    public async Task Alliance_buildings_are_allowed_only_at_suitable_positions(string startingState, string buildingId,
        string location,
        string errorCode)
    {
        await using var game = await TestGame.Start(startingState: startingState);
        // Both are read before the request, because a successful one changes them: it occupies the
        // place and costs wood.
        var (place, wood) = game.InTransaction(tx => (FindPosition(tx, location), OwnAlliance(tx).GetStock("U_WOOD")));

        Assert.Equal(errorCode, await Request(game, BuildMessage, place, $""" "buildId":"{buildingId}" """));

        // An empty code demands both a new site and less wood. Any other code demands neither, so
        // a refused request must not cost anything.
        Assert.Equal((errorCode == "", errorCode == ""),
            game.InTransaction(tx => (Site.At(tx, place) != null, OwnAlliance(tx).GetStock("U_WOOD") < wood)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_lords_armies_at_the_same_place_share_the_hero_limit(bool isAtWonder)
    {
        await using var game = await TestGame.Start(startingState: "late", runningEvent: "WONDER_SMALL");
        game.InTransaction(tx =>
        {
            var (lord, place) = (tx.GetPlayer(1), tx.Cells.NearestFreePlace(tx.GetPlayer(1).Place)!.Value);
            var (heroes, limit) = (lord.Heroes.Select(static hero => hero.Id).ToList(), (int)lord.HeroLimit);
            if (isAtWonder)
            {
                var wonder = Wonder.AllOf(tx, 1)
                    .First(static wonder => wonder is { IsOpen: true, ClosesWhenWon: true });
                wonder.TransferTo(lord.AllianceId, lord.Id);
                place = wonder.Place;
            }
            else
            {
                Site.Create(lord.Alliance!, place, Territory.Fort);
            }
            // Uses up the limit exactly, so that the single hero in the next slice is one too
            // many. The lord needs at least limit + 1 heroes, otherwise that slice throws an
            // exception of the wrong type.
            var firstArmy = Send(heroes[..limit]);
            // At a fort, the first army has arrived when the others are sent. At a wonder, it is still on its way.
            if (!isAtWonder)
                firstArmy.Handler.OnArrived(firstArmy, tx.Cells.At(place));
            else
                Assert.True(Wonder.Of(tx, tx.Cells.At(place)).FreeCapacity > 0);

            Assert.Equal("msg_too_many_heroes",
                Assert.Throws<RefusalException>(() => Send(heroes[limit..(limit + 1)])).Code);
            // An army without heroes still gets through, which shows that the heroes caused the
            // refusal and not the place or the number of armies.
            Send([]);

            March Send(List<string> heroIds) => tx.Marches.Send(
                lord, isAtWonder ? MarchType.Reinforce : MarchType.Build, place,
                new Army([(lord.SoldiersAtHome[0].Id, 10)], heroIds));
        });
    }

    [Fact]
    public async Task Allies_help_to_build_a_flag_and_return_once_it_claims_its_land()
    {
        await using var game = await TestGame.Start(startingState: "late");
        // These baselines must be taken before anything is built or sent, because the final checks
        // look at differences.
        var (place, soldiersAtHome, flagsBefore, coinsBefore) = game.InTransaction(tx =>
            (FindPosition(tx, "beside"), CountSoldiersAtHome(tx), OwnAlliance(tx).Data.Int("goals.3"),
                tx.GetPlayer(1).AllianceCoins));
        await Request(game, BuildMessage, place, """ "buildId":"UB9" """);

        // End is a time and Advance takes a duration, so subtracting Now moves the clock exactly
        // to the march's arrival.
        game.Advance(game.InTransaction(tx => Send(tx, MarchType.Build, place, 100).End) - game.Now);
        game.Advance(game.InTransaction(tx => Send(tx, MarchType.JoinBuilding, place, 50).End) - game.Now);
        game.Advance(61);
        // Read before the hour that completes the flag: 100 + 50 soldiers are at work, and the
        // land still has no owner, which shows as 0.
        var (view, landOwner) =
            game.InTransaction(tx =>
                (Site.At(tx, place)!.View(OwnAlliance(tx).Id), new LandClaims(tx).AllianceAt(place)));
        game.Advance(Hour);

        Assert.Equal((150, 3, 0L), (view.Int("publisher.sum"), view["participant"]!.AsArray().Count, landOwner));
        game.InTransaction(tx =>
        {
            // The count of soldiers equals the first one only if both armies are back without
            // losses.
            Assert.Equal((OwnAlliance(tx).Id, flagsBefore + 1, soldiersAtHome),
                (new LandClaims(tx).AllianceAt(place), OwnAlliance(tx).Data.Int("goals.3"), CountSoldiersAtHome(tx)));
            Assert.InRange(tx.GetPlayer(1).AllianceCoins - coinsBefore, 300, 1200);
            Assert.Empty(tx.Marches.Where("1"));
        });
    }

    [Fact]
    public async Task A_lord_is_told_when_an_allys_garrison_replaces_his_army_in_a_fort()
    {
        await using var game = await TestGame.Start(startingState: "late");
        // The merged data puts the new player into the first player's alliance. The code below
        // addresses him by the id 2.
        using var guest = await game.AddPlayer(
            $$"""{"group":{"gid":"{{game.InTransaction(static tx => OwnAlliance(tx).Id)}}","status":5} }""");
        game.InTransaction(static tx =>
        {
            var fort = tx.Cells.NearestFreePlace(tx.GetPlayer(1).Place)!.Value;
            var site = Site.Create(OwnAlliance(tx), fort, Territory.Fort);
            // Picks a member other than the two signed-in players. BuilderId serves as the
            // alliance's id here, and the index fails if no such member exists.
            var helper = tx.GetPlayer(tx.Lords.Where("id > 2 AND alliance = @0 LIMIT 1", site.BuilderId)[0].Id);
            tx.Marches.Send(helper, MarchType.JoinBuilding, fort, Army.FromSpareSoldiers(helper, 100));
            // The order matters: player 2 has to be in the fort before player 1's garrison arrives
            // and replaces him. OnArrived is called by hand, so no time passes. The helper's march
            // gets no such call, yet it must still be among the site's armies.
            foreach (var (lord, type) in ((long, MarchType)[])[(2, MarchType.JoinBuilding), (1, MarchType.Defend)])
            {
                var march =
                    tx.Marches.Send(tx.GetPlayer(lord), type, fort, Army.FromSpareSoldiers(tx.GetPlayer(lord), 100));
                march.Handler.OnArrived(march, tx.Cells.At(fort));
            }
            Assert.Equal([1, helper.Id], site.Armies.Select(static march => march.OwnerId));
        });
        // Comparing with a list of one element also rules out a second report to the same player.
        Assert.Equal(["report_dismissed"], game.InTransaction(static tx => tx.Sql.Column<string>(
            "SELECT body ->> 'key' FROM letters WHERE player = 2 AND body ->> 'key' LIKE 'report_%'")));
    }

    [Fact]
    public async Task Flags_are_inactive_without_a_fort_and_an_idle_building_site_is_removed()
    {
        await using var game = await TestGame.Start(startingState: "late");
        // Both places are looked up while the fort stands, since FindPosition searches around it
        // and fails without one.
        var (fort, site) = game.InTransaction(tx => (FindFort(OwnAlliance(tx)).Place, FindPosition(tx, "beside")));
        await Request(game, BuildMessage, site, """ "buildId":"UB9" """);

        Assert.Equal("", await Request(game, RemoveMessage, fort));
        game.Advance(Day);

        var flags = (await game.CallOk("GroupAction.groupBuildView"))["flag"]!.AsArray();
        // Assert.All passes on an empty list, so without this line missing flags would go
        // unnoticed.
        Assert.NotEmpty(flags);
        // This covers all listed flags, so the abandoned building site would fail the check if it
        // were still listed with another status.
        Assert.All(flags,
            flag => Assert.Equal((8, 2, 1), (flag.Int("mapTp"), flag.Int("status"), flag.Int("isActivity"))));
        // Land without an owner gives 0. Even the cell on which the flag stands is no longer
        // claimed.
        Assert.Equal(
            0, game.InTransaction(tx =>
                new LandClaims(tx).AllianceAt(new Place(1, flags[0].Int("x"), flags[0].Int("y")))));
    }

    [Fact]
    public async Task A_wonders_border_effect_lasts_as_long_as_a_finished_flag_stands_beside_it()
    {
        await using var game = await TestGame.Start(startingState: "late");
        var (place, healthBefore) = game.InTransaction(static tx =>
        {
            var wonder = Wonder.Find(tx, 1, "301")!;
            wonder.TransferTo(OwnAlliance(tx).Id, 1);
            // Moves along X only, by a distance that grows with the wonder: a size of 2 gives 2 *
            // (2 + 1) = 6.
            var place = wonder.Place with { X = wonder.Place.X + 2 * (wonder.Row.Int("size") + 1) };
            Site.Create(OwnAlliance(tx), place, Territory.Flag);
            // The buff is read after TransferTo, so whatever the wonder itself gives its owner is
            // already in the baseline, and only the flag's effect shows up as a difference.
            return (place, tx.GetPlayer(1).PermanentBuff("10_hp"));
        });
        // The flag was created without isFinished, so it stands in the right place but must not
        // count yet.
        Assert.Equal((0, 0), GetEffect());
        game.InTransaction(tx =>
        {
            var flag = Site.At(tx, place)!;
            // Full health followed by Update completes the flag at once, without builders or
            // waiting.
            flag.Hp = flag.MaxHp;
            flag.Update();
        });
        // GetEffect rounds to four decimal places, because the difference of two floating-point
        // sums would rarely equal 0.02 exactly.
        Assert.Equal((1, 0.02), GetEffect());
        await Request(game, RemoveMessage, place);
        game.Advance(Day);
        Assert.Equal((0, 0), GetEffect());

        (int IsShown, double Health) GetEffect() => game.InTransaction(tx =>
            (Wonder.Find(tx, 1, "301")!.GetAllianceEntry().Int("inConnect"),
                Math.Round(tx.GetPlayer(1).PermanentBuff("10_hp") - healthBefore, 4)));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task A_captured_flag_burns_down_unless_the_attackers_leave(bool isHeld)
    {
        await using var game = await TestGame.Start(startingState: "late");
        var place = game.InTransaction(tx =>
        {
            // The flag's alliance has no members, so nobody strikes back.
            var strangers = Alliance.Create(tx, 1, "Strangers", "STR", 0);
            return Site.Create(strangers, FindPosition(tx, "far"), "UB9", isFinished: true).Place;
        });
        game.Advance(game.InTransaction(tx => Send(tx, MarchType.Attack, place, 100).End) - game.Now);

        // Holding the flag lets the attacker speed up the fire, but gives him no right to repair
        // it.
        Assert.Equal("", await Request(game, BurnFasterMessage, place, """ "itemId":"UBURN1" """));
        Assert.Equal("msg_leaderNofficer_only",
            await Request(game, RepairMessage, place, """ "itemId":"UHP1","num":1 """));
        if (!isHeld)
            await Request(game, WithdrawMessage, place);
        game.Advance(2 * Hour);

        game.InTransaction(tx =>
        {
            // If the army stays, the flag is gone, so state and health fall back to null and 0,
            // and goals.1 has risen to 1. If it leaves, the flag survives as Damaged with 6000
            // health, and nothing is counted.
            Assert.Equal(isHeld ? (null, 0, 1) : (SiteState.Damaged, 6000, 0),
                (Site.At(tx, place)?.State, Site.At(tx, place)?.Hp ?? 0, OwnAlliance(tx).Data.Int("goals.1")));
            Assert.Empty(tx.Marches.Of(1));
        });
    }

    [Fact]
    public async Task NPC_owners_drive_off_a_weak_enemy_and_repair_their_fort()
    {
        await using var game = await TestGame.Start(startingState: "late");
        // For ids from 1 to 32, this gives the next alliance and wraps at the end: 5 becomes 6,
        // and 32 becomes 1. It is never the player's own.
        var place = game.InTransaction(tx => FindFort(Alliance.Find(tx, OwnAlliance(tx).Id % 32 + 1)!).Place);
        game.Advance(game.InTransaction(tx => Send(tx, MarchType.Attack, place, 10).End) - game.Now);
        // Without this check, an attack that had no effect would also pass the final one, which
        // expects an intact fort.
        Assert.Equal(SiteState.Burning, game.InTransaction(tx => Site.At(tx, place)!.State));

        game.Advance(Day);

        Assert.Equal(
            (SiteState.Intact, 0), game.InTransaction(tx => (Site.At(tx, place)!.State, tx.Marches.Where("1").Count)));
    }

    [Fact]
    public async Task A_rally_takes_a_flag_and_all_its_armies_hold_it()
    {
        await using var game = await TestGame.Start(startingState: "late");
        var place = game.InTransaction(tx =>
            Site.Create(Alliance.Create(tx, 1, "Strangers", "STR", 0), FindPosition(tx, "far"), "UB9", true).Place);
        // Read from a table that clients download, so the order follows that table if its values
        // change.
        var order = new JsonObject { ["lastTime"] = TestGame.Table("kelda_aggregation").Long("2") };
        game.InTransaction(tx => Send(tx, MarchType.Rally, place, 100, order));

        game.Advance(Hour);

        var view = game.InTransaction(tx => Site.At(tx, place)!.View(OwnAlliance(tx).Id));
        // "1_1" is the first player's id in the form that Request also sends when signing in.
        Assert.Equal((3, "1_1"), (view.Int("flagInfo.status"), view.Text("publisher.uid")));
        Assert.NotEmpty(view["participant"]!.AsArray());
        game.Advance(Day);
        // The condition "1" is true for every row, so no lord's march may be left, not just the
        // player's.
        Assert.Empty(game.InTransaction(tx => tx.Marches.Where("1")));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    [InlineData(true, true)]
    public async Task Reinforcements_that_come_too_late_are_told_why_they_turn_back(
        bool isAtWonder, bool isGuardedByNpc = false)
    {
        await using var game = await TestGame.Start(startingState: "late", runningEvent: "WONDER_SMALL");
        game.InTransaction(tx =>
        {
            // Leaving out 0 as well as the player's own alliance matters, because the rival's
            // alliance is needed below to own a flag.
            var rival = tx.GetPlayer(
                tx.Lords.Where("kingdom = 1 AND alliance NOT IN (0, @0) LIMIT 1", OwnAlliance(tx).Id)[0].Id);
            // The rival attacks with all of these, so he far outnumbers the garrisons of 10.
            rival.ChangeSoldiers("S1", 100_000);
            if (isAtWonder)
            {
                var wonder = Wonder.AllOf(tx, 1).First(static wonder => wonder.IsOpen);
                wonder.TransferTo(OwnAlliance(tx).Id, 1);
                if (isGuardedByNpc)
                {
                    var ally =
                        tx.GetPlayer(tx.Lords.Where("id > 1 AND alliance = @0 LIMIT 1", OwnAlliance(tx).Id)[0].Id);
                    // Admits the ally's army although it has only just been sent, so that it
                    // stands guard when the rival strikes.
                    wonder.Admit(
                        tx.Marches.Send(ally, MarchType.Defend, wonder.Place, Army.FromSpareSoldiers(ally, 10)), true);
                }
                // This must be sent while the alliance still holds the wonder. No time passes
                // before the attack, so the army is on its way when the wonder falls.
                Send(tx, MarchType.Reinforce, wonder.Place, 10);
                Assert.True(wonder.Attack([Attack(wonder.Place)]));
                // Only letters equal to this key are counted. Others may exist beside it.
                Assert.Single(tx.Sql.Column<string>("SELECT body ->> 'key' FROM letters WHERE player = 1"),
                    "report_wonder_lost");
            }
            else
            {
                var site = Site.Create(rival.Alliance!, FindPosition(tx, "far"), "UB9", isFinished: true);
                // Calling Attack directly makes the flag change hands at once, so that the
                // reinforcement can be sent to it. The rival then takes it back before that army
                // arrives.
                site.Attack([Send(tx, MarchType.Attack, site.Place, 10)]);
                Send(tx, MarchType.JoinBuilding, site.Place, 10);
                Assert.True(site.Attack([Attack(site.Place)]));
            }
            // Searches the whole body, wherever the name stands in it. The quotes keep longer
            // names that contain it from matching.
            Assert.Single(tx.Sql.Column<string>("SELECT body FROM letters WHERE player = 1"),
                static letter => letter.Contains("\"report_taken\"", StringComparison.Ordinal));

            March Attack(Place place) =>
                tx.Marches.Send(rival, MarchType.Attack, place, new Army([("S1", 100_000)], []));
        });
    }

    [Fact]
    public async Task A_lord_whose_other_army_has_taken_the_flag_is_told_that_it_is_taken()
    {
        await using var game = await TestGame.Start(startingState: "late");
        game.InTransaction(tx =>
        {
            var strangers = Alliance.Create(tx, 1, "Strangers", "STR", 0);
            var flag = Site.Create(strangers, FindPosition(tx, "far"), "UB9", isFinished: true).Place;
            // Both armies must be sent before either arrives. The first then takes the flag, and
            // the second finds it already in its own lord's hands.
            March[] armies = [Send(tx, MarchType.Attack, flag, 10), Send(tx, MarchType.Attack, flag, 10)];
            foreach (var army in armies)
                army.Handler.OnArrived(army, tx.Cells.At(flag));
        });
        // Sorting by id checks the order of writing too: the report on the captured site comes
        // before the one for the second army.
        Assert.Equal(["report_site_taken", "report_taken"], game.InTransaction(static tx => tx.Sql.Column<string>(
            "SELECT body ->> 'key' FROM letters WHERE player = 1 AND body ->> 'key' LIKE 'report_%' ORDER BY id")));
    }

    [Fact]
    public async Task Every_mine_has_room_for_a_banner_beside_it_even_in_an_older_world()
    {
        await using var game = await TestGame.Start();
        game.InTransaction(tx =>
        {
            var mines = tx.Cells.Where("kind = 9 AND kingdom = 1").Count;
            // Puts two mines where older worlds have them. In kingdom 1, one of them is missing there.
            tx.Sql.Run("UPDATE cells SET y = y + 6 WHERE kind = 9 AND (x = 54 OR x = 124 AND y = 770)");
            // AND binds tighter than OR in the update above: all mines at x = 54 move, but at x =
            // 124 only the one at y = 770. It lands on y = 776, and this line deletes it in
            // kingdom 1 alone.
            tx.Sql.Run("DELETE FROM cells WHERE kingdom = 1 AND x = 124 AND y = 776");
            // Has to bring the altered mines back in order: the count in kingdom 1 must be 10
            // again despite the deleted one.
            Feature.ResumeAll(tx);
            Assert.Equal((10, 10), (mines, tx.Cells.Where("kind = 9 AND kingdom = 1").Count));
            // One plain cell beside a mine is enough. Unlike the count, this covers the mines of
            // all kingdoms.
            Assert.All(tx.Cells.Where("kind = 9"), mine => Assert.Contains(
                Terrain.Around(mine.Place.X, mine.Place.Y, 1).Skip(1),
                cell => tx.Cells.TerrainOf(mine.Place.Kingdom).GroundAt(cell.X, cell.Y) == Ground.Plain));
        });
    }

    [Fact]
    public async Task A_centre_loses_what_its_gatherers_bring_home_and_a_mine_on_the_land_fills_the_warehouse()
    {
        await using var game = await TestGame.Start(startingState: "late");
        var (place, amount, gainBefore) = game.InTransaction(tx =>
        {
            // Takes a mine without an owner and without claims closer than 4, since a claim nearby
            // could contest the land of the building placed beside it.
            var mine = tx.Cells.Where("kingdom = 1 AND kind = 9 AND alliance = 0")
                .First(mine =>
                    !new LandClaims(tx).ClaimsNear(mine.Place)
                        .Any(claim => Territory.TileDistance(claim.Place, mine.Place).Far < 4));
            // A tuple is evaluated from left to right: the centre is created first, then the gain
            // is read, still without the building at the mine. So only what follows can raise the
            // gain above this baseline.
            var (centre, before) =
                (Site.Create(OwnAlliance(tx), FindPosition(tx, "inside"), "UB3", isFinished: true),
                    OwnAlliance(tx).HourlyGain("U_WOOD"));
            Site.Create(OwnAlliance(tx), mine.Place with { X = mine.Place.X + 2 }, "UB2", isFinished: true);
            Territory.UpdateLand(tx, OwnAlliance(tx).Id, 1);
            Send(tx, MarchType.Gather, centre.Place, 100);
            return (centre.Place, centre.AmountLeft, before);
        });
        // No time has passed, so the first army is still out, and a second one to the same centre
        // is refused.
        Assert.Equal("msg_addarmy_failed", Assert.Throws<RefusalException>(
            () => game.InTransaction(tx => Send(tx, MarchType.Gather, place, 100))).Code);

        game.Advance(Day);

        game.InTransaction(tx =>
        {
            Assert.InRange(tx.GetPlayer(1).GetTally(Deed.Gather), 1, amount);
            // The centre must lose exactly what the player is credited with: if it held 1000 and
            // his tally is 300, 700 must be left. The lower bound of 1 above ensures that
            // something was gathered at all.
            Assert.Equal(amount - tx.GetPlayer(1).GetTally(Deed.Gather), Site.At(tx, place)!.AmountLeft);
            Assert.InRange(OwnAlliance(tx).HourlyGain("U_WOOD") - gainBefore, 900, 2700);
        });
    }

    private static Alliance OwnAlliance(Transaction tx) => tx.GetPlayer(1).Alliance!;

    /// <summary>
    /// Throws if the alliance has no fort, so tests that use it, also through FindPosition, need a
    /// starting state with one.
    /// </summary>
    private static Site FindFort(Alliance alliance) =>
        Territory.SitesOf(alliance).First(site => site.Kind == CellKind.Fort);

    private static long CountSoldiersAtHome(Transaction tx) => tx.GetPlayer(1).SoldiersAtHome.Sum(kind => kind.Amount);

    /// <summary>
    /// Sends soldiers of the first kind that player 1 has at home, without heroes. The kind is
    /// looked up at each call, so several armies can follow one another. A refusal is thrown as a
    /// RefusalException here, whereas Request returns its code.
    /// </summary>
    private static March Send(Transaction tx, MarchType type, Place target, int soldiers, JsonObject? order = null) =>
        tx.Marches.Send(
            tx.GetPlayer(1), type, target, new Army([(tx.GetPlayer(1).SoldiersAtHome[0].Id, soldiers)], []), order);

    /// <summary>
    /// Lets the server's own rule, RefusalFor, choose among the cells around the fort: "inside" is
    /// the first where the centre UB3 is allowed, "beside" the first where the flag UB9 is allowed,
    /// and any other name, such as "far", the first where the flag gets msg_flag_clan_rule.
    /// "castle" is the player's own place. The answer depends on what stands on the map at that
    /// moment, so call it before placing a site, and keep the result. It throws if no cell fits.
    /// </summary>
    private static Place FindPosition(Transaction tx, string location)
    {
        var (fort, land) = (FindFort(OwnAlliance(tx)).Place, new Territory(OwnAlliance(tx), 1));
        var (flag, centre) = (tx.Tables["union_build"]["UB9"]!, tx.Tables["union_build"]["UB3"]!);
        return location == "castle" ? tx.GetPlayer(1).Place
            : Terrain.Around(fort.X, fort.Y, 30).Select(cell => new Place(1, cell.X, cell.Y))
                .First(place => location switch
                {
                    "inside" => land.RefusalFor(place, centre) == null,
                    "beside" => land.RefusalFor(place, flag) == null,
                    _ => land.RefusalFor(place, flag) == "msg_flag_clan_rule",
                });
    }

    /// <summary>
    /// Sends a socket message about a position on the map. Returns the error code if the server refuses it, otherwise
    /// "".
    /// </summary>
    private static async Task<string> Request(TestGame game, short number, Place position,
        string extraFields = "\"v\":1")
    {
        // Each request opens a new socket and signs in as the first player, even if the test has
        // added others.
        using var socket = await game.Client.OpenSocket();
        await TestClient.Request(socket, 1010, $$"""{"uidk":"1_1","ticket":"{{game.Client.Ticket}}"}""");
        // The extra fields follow a comma, so they must not be empty, or the JSON would be
        // invalid. That is why the parameter defaults to a field.
        var frame = await TestClient.Request(socket, number,
            $$"""{"k":1,"x":{{position.X}},"y":{{position.Y}},{{extraFields}}}""");
        // Other messages can come before the answer, so this reads on until 1003 or 1149. If
        // neither comes, the read times out and the test fails.
        while (frame.Number is not (1003 or ViewMessage + 1))
            frame = await TestClient.ReadNext(socket);
        return JsonNode.Parse(frame.Text).Text("code");
    }
}
