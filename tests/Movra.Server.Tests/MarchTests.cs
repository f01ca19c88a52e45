/*
 * Checks how armies are sent, travel, fight, gather and return, and what that does to castles,
 * walls, mail and connected players. A test starts a game from a prepared state, acts on it
 * through socket requests, named actions or direct calls inside a transaction, moves the clock
 * with game.Advance and then reads the state back. Player 1 is the human player, and the other
 * lords are looked up by kingdom, alliance and castle level. For marches sent by socket,
 * CreateTarget prepares the destination, CreateMarchBody formats the order, and Request skips
 * unrelated frames until the reply or an error arrives. The socket has to be signed in, usually by
 * Connect, before such requests.
 */
using System.Net.WebSockets;
using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

public class MarchTests
{
    internal const int ReqMarchOut = 1090;
    /// <summary>
    /// Request stops at AckErr as well as at the reply it waits for, which is AckMarchQueueInfo by
    /// default. Day is in seconds, the unit of game.Advance: 24 * 3600 = 86400.
    /// </summary>
    private const int AckErr = 1003, AckMarchQueueInfo = 1094, Day = 86400;

    /// <summary>
    /// An empty errorCode marks a march that is accepted. Several cases sit just past a limit: the
    /// "mid" state has 720 S1, so 721 is one too many, and a level 1 monster accepts 50 soldiers
    /// and 10 strikes, as the test of the slain monster shows, so 51 and 11 are refused. 900000
    /// soldiers exceed both the army limit and the player's stock, and the army limit must be the
    /// error that is reported.
    /// </summary>
    [Theory]
    [InlineData(5, "Resource", "S1:0", "", "teleport_function_64")]
    [InlineData(5, "Resource", "S1:721", "", "msg_code_1412")]
    [InlineData(5, "Resource", "S1:-5", "", "msg_impossible_check")]
    [InlineData(5, "Resource", "S1:900000", "", "msg_army_too_large")]
    [InlineData(5, "Monster", "S1:10", "", "msg_target_disappeared")]
    [InlineData(11, "Monster", "S1:51", ",\"atkNum\":1", "msg_army_too_large")]
    [InlineData(11, "Monster", "S1:50", ",\"atkNum\":11", "msg_impossible_check")]
    [InlineData(7, "Ally", "S1:10", "", "msg_target_friend")]
    [InlineData(7, "Shielded", "S1:10", "", "msg_target_protected")]
    [InlineData(2, "Enemy", "", ""","resources":[{"k":"R","v":10}]""", "msg_impossible_check")]
    [InlineData(2, "Ally", "", ""","resources":[{"k":"D","v":10}]""", "msg_impossible_check")]
    [InlineData(2, "Ally", "", ""","resources":[{"k":"R","v":170000}]""", "msg_code_109")]
    [InlineData(2, "Ally", "", ""","resources":[{"k":"G","v":100}]""", "msg_code_1412")]
    [InlineData(2, "Ally", "", ""","resources":[{"k":"R","v":100}]""", "")]
    [InlineData(6, "Enemy", "", "", "")]
    [InlineData(1, "Empty", "S1:10", "", "")]
    public async Task Impossible_marches_are_refused(int type, string target, string soldiers, string extraFields,
        string errorCode)
    {
        await using var game = await TestGame.Start(startingState: "mid");
        using var socket = await Connect(game);

        var reply = await Request(socket, ReqMarchOut,
            CreateMarchBody(type, CreateTarget(game, target), soldiers, extraFields));

        Assert.Equal(errorCode, reply.Text("code"));
        // The reply alone isn't enough: a refused march must also leave nothing behind in the list
        // of marches, and an accepted one must be there exactly once.
        Assert.Equal(errorCode == "" ? 1 : 0, game.InTransaction(tx => tx.Marches.Of(1).Count));
    }

    [Fact]
    public async Task Armies_due_while_the_disk_is_full_arrive_once_there_is_space()
    {
        await using var game = await TestGame.Start(startingState: "mid");
        using var socket = await Connect(game);
        var arrival = (await Request(socket, ReqMarchOut, CreateMarchBody(7, CreateTarget(game, "Enemy"), "S1:10")))
            .Long("marchQueueInfo.eTime");

        // SQLite doesn't lower max_page_count below the present size of the database, so a limit
        // of 1 means that the file can't grow from here on.
        LimitPages(1);
        // Free pages inside the file could still take new data, so they are used up with rows of
        // 4000 zero bytes until none is left. Without this loop the arrival might still be written
        // despite the page limit.
        while (game.InTransaction(tx => tx.Sql.Value<long>("PRAGMA freelist_count")) > 0)
            game.InTransaction(tx => tx.Sql.Run("INSERT INTO reports (time, text) VALUES (0, zeroblob(4000))"));
        // The army is due now, but its arrival can't be stored, so the march has to stay in its
        // outward phase instead of being lost or half processed.
        game.Advance(arrival - game.Now);
        Assert.Equal(MarchPhase.Out, game.InTransaction(tx => tx.Marches.Of(1).Single().Phase));

        LimitPages(1_000_000);
        // No new order is given here. Once there is room again, the passing of a minute must be
        // enough for the overdue arrival to be handled and the army to turn back.
        game.Advance(60);
        Assert.Equal(MarchPhase.Back, game.InTransaction(tx => tx.Marches.Of(1).Single().Phase));

        void LimitPages(int count) => game.InTransaction(tx => tx.Sql.Value<long>($"PRAGMA max_page_count = {count}"));
    }

    /// <summary>
    /// A fraction of 1.0 lets the gatherers stay until their planned end; 0.5 calls them off
    /// halfway. In both cases the loss of the cell, the gain of the player and the tally must be
    /// the same number.
    /// </summary>
    [Theory]
    [InlineData(1.0)]
    [InlineData(0.5)]
    public async Task Gatherers_bring_home_exactly_what_the_cell_loses(double stayFraction)
    {
        await using var game = await TestGame.Start(startingState: "mid");
        using var socket = await Connect(game);
        var place = CreateTarget(game, "Resource");
        var (before, deposit) =
            game.InTransaction(tx =>
                (tx.GetPlayer(1).GetOwnedAmount("R"), new CellViews(tx).AmountLeft(tx.Cells.At(place))));

        game.Advance((await Request(socket, ReqMarchOut, CreateMarchBody(5, place, "S1:100")))
            .Long("marchQueueInfo.eTime") - game.Now);
        // Read after the arrival, because End then no longer means the arrival but the end of the
        // stay at the cell. The load is the most that this army can carry.
        var (end, load) = game.InTransaction(tx =>
            tx.Marches.Of(1).Select(march => (march.End, march.Army.Capacity(march.Lord))).Single());
        game.Advance((long)((end - game.Now) * stayFraction));
        // Request 1095 has an empty body, so the cell is named by the 1064 sent just before it.
        // Together they end the stay early in the 0.5 case.
        await TestClient.Request(socket, 1064, $$"""{"k":1,"x":{{place.X}},"y":{{place.Y}}}""");
        await Request(socket, 1095, "{}", 1093);
        // Measured right after the stay has ended and before the trip home, so that the amount
        // taken from the cell can be compared with what arrives a day later.
        var gathered = deposit - game.InTransaction(tx => new CellViews(tx).AmountLeft(tx.Cells.At(place)));
        game.Advance(Day);

        // Allows up to 12 units less than the exact share, but nothing more than it. With a load
        // of 1000 and a fraction of 0.5, 488 to 500 would pass.
        Assert.InRange(gathered, load * stayFraction - 12, load * stayFraction);
        // Besides the resources, the 720 soldiers and the hero H21, whom CreateMarchBody puts into
        // the army, must be free again. The pattern "is var lord" matches whatever it gets and
        // merely names the player inside the expression, so the default branch isn't reached.
        Assert.Equal((before + gathered, gathered, 720, 0), game.InTransaction(tx => tx.GetPlayer(1) is var lord
            ? (lord.GetOwnedAmount("R"), lord.GetTally(Deed.Gather), lord.Soldiers.Int("S1.curnum"),
                lord.GetHero("H21").Record.Int("march"))
            : default));
    }

    /// <summary>
    /// The attack comes either from a lord without an alliance or from the rebels of the running
    /// event. Both must give one warning before the move and none after it.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Moving_the_castle_ends_the_warning_of_an_attack_on_the_old_position(bool isByRebels)
    {
        await using var game = await TestGame.Start(startingState: "late", runningEvent: Rebellion.Event);
        game.InTransaction(tx =>
        {
            if (isByRebels)
            {
                Rebellion.Call(tx.GetPlayer(1));
                return;
            }
            var enemy = tx.GetPlayer(tx.Lords.Where("kingdom = 1 AND alliance = 0 AND castle = 7")[0].Id);
            tx.Marches.Send(enemy, MarchType.Attack, tx.GetPlayer(1).Place, Army.FromSpareSoldiers(enemy, 100));
        });
        Assert.Single((await game.CallOk("AttackAction.getArmyInfoLog"))["log"]!.AsArray());
        // Connected after the attack was sent but before the castle moves, so that the message
        // caused by the move reaches this socket.
        using var socket = await game.Client.Connect();

        game.InTransaction(tx => tx.GetPlayer(1).MoveTo(tx.Cells.RandomFreePlace(1, tx.Random)));

        // Skips other messages up to the first one about the watchtower. That one must already
        // carry the time 0, which tells the client that no attack is coming.
        var message = await TestClient.ReadNext(socket);
        while (message.Number != (int)Shell.Pb3.Proto.Types.No.AckSyncWatchTower)
            message = await TestClient.ReadNext(socket);
        Assert.Equal(0, JsonNode.Parse(message.Text)!.Long("time"));
        Assert.Empty((await game.CallOk("AttackAction.getArmyInfoLog"))["log"]!.AsArray());
    }

    /// <summary>
    /// One hour after the attack was sent the offer is still running and is announced twice; after
    /// five hours it is over and must not be announced.
    /// </summary>
    [Theory]
    [InlineData(1, 2)]
    [InlineData(5, 0)]
    public async Task A_revenge_offer_that_began_while_the_computer_slept_shows_the_time_left(
        int hours, int offerCount)
    {
        await using var game = await TestGame.Start(startingState: "late");
        using var socket = await game.Client.Connect();
        game.InTransaction(tx =>
        {
            var enemy = tx.GetPlayer(tx.Lords.Where("kingdom = 1 AND alliance = 0 AND castle = 7")[0].Id);
            // The soldiers are added before the army is made from them, and five million are
            // enough to defeat the player, which is what starts the offer.
            enemy.ChangeSoldiers("S1", 5_000_000);
            tx.Marches.Send(
                enemy, MarchType.Attack, tx.GetPlayer(1).Place, new Army([("S1", 5_000_000)], []));
        });
        // The hours pass in a single jump, as they do for a game whose computer was asleep, so the
        // battle is handled late.
        game.Advance(hours * 3600);

        // Request 1 is answered by message 2, which serves as an end mark: the offers found before
        // it include those that were already waiting on the socket after the jump.
        var secondsLeft = new List<long>();
        for (var message = await TestClient.Request(socket, 1,
            "{}"); message.Number != 2; message = await TestClient.ReadNext(socket))
            if (message.Number == (int)Shell.Pb3.Proto.Types.No.AckReevengePay)
                secondsLeft.Add(JsonNode.Parse(message.Text)!.Long("lastTime"));
        // Each announcement must give the seconds left at the present time, not those left when
        // the offer began. With an offerCount of 0 the expected list is empty, whatever
        // SecondsLeft returns.
        Assert.Equal(
            Enumerable.Repeat(game.InTransaction(tx => new Offers(tx.GetPlayer(1)).SecondsLeft(Offers.Revenge)),
                offerCount),
            secondsLeft);
    }

    [Fact]
    public async Task Gatherers_find_materials_and_gems_which_dont_count_as_gathered()
    {
        await using var game = await TestGame.Start(startingState: "mid");
        using var socket = await Connect(game);
        // The cell is placed by hand because CreateTarget makes resource cells of type 1, while
        // this test needs type 6.
        var place = game.InTransaction(tx => tx.Cells.NearestFreePlace(tx.GetPlayer(1).Place)!.Value);
        game.InTransaction(tx =>
            tx.Cells.Put(new Cell(place, CellKind.Resource, new JsonObject { ["type"] = 6, ["lv"] = 1 })));
        var before = CountFinds();

        await Request(socket, ReqMarchOut, CreateMarchBody(5, place, "S1:500"));
        game.Advance(Day);

        // The cell contains 20 units, which take an hour to gather. Gatherers find 4 extra items an hour.
        Assert.Equal((4, 20), (CountFinds() - before, game.InTransaction(tx => tx.GetPlayer(1).GetTally(Deed.Gather))));

        // Counts items whose id starts with LMAT, whatever follows, and six-character ids such as
        // GEM1_2. In the second pattern a bare _ stands for one arbitrary character and '_' for a
        // real underscore, so GEM1_10 isn't counted.
        long CountFinds() => game.InTransaction(tx => tx.GetPlayer(1).Data.At("bagView.item_list").Amounts()
            .Where(item => item.Id is ['L', 'M', 'A', 'T', ..] or ['G', 'E', 'M', _, '_', _]).Sum(item => item.Amount));
    }

    [Fact]
    public async Task An_item_halves_the_travel_time_and_a_recalled_army_turns_where_it_is()
    {
        await using var game = await TestGame.Start(startingState: "mid");
        using var socket = await Connect(game);
        var sent =
            (await Request(socket, ReqMarchOut,
                CreateMarchBody(7, CreateTarget(game, "Enemy"), "S1:10")))["marchQueueInfo"];
        // Four seconds of travel give the recalled army a short, known way back.
        game.Advance(4);

        // The order matters: the army is sped up first, then the wrong item is refused and must
        // leave the march on its way, so that RECALL can still turn it. The castle's move is tried
        // last, while the army is still returning.
        var spedUp = await Request(socket, 1065, """{"mId":"1","itemId":"MARCH2"}""");
        var wrongItemReply = await Request(socket, 1066, """{"mId":"1","itemId":"MARCH2"}""");
        var recalled = await Request(socket, 1066, """{"mId":"1","itemId":"RECALL"}""");
        var move = await Request(socket, 1041, """{"itemId":"TRANSFER_RANDOM"}""");

        // MARCH2 halves the time that is left, not the whole travel time, and an odd number of
        // seconds is rounded down.
        Assert.Equal((sent.Long("eTime") - game.Now) / 2, spedUp.Long("marchQueueInfo.eTime") - game.Now);
        // The army had travelled for 4 seconds, and at its doubled pace the same way back takes 2.
        // If it went on to the target first, or returned at its old pace, the time would be
        // longer.
        Assert.Equal(
            (2, game.Now + 2), (recalled.Int("marchQueueInfo.marchTo"), recalled.Long("marchQueueInfo.eTime")));
        Assert.Equal(("msg_use_failed", "Maincity_320"), (wrongItemReply.Text("code"), move.Text("code")));
    }

    /// <summary>
    /// The cases 99 and 100 lie on both sides of the step from one hero to two. Without soldiers
    /// one hero is still suggested.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(99, 1)]
    [InlineData(100, 2)]
    [InlineData(5000, 3)]
    public async Task The_number_of_soldiers_limits_the_heroes_suggested_for_a_hunt(int soldierCount, int heroCount)
    {
        await using var game = await TestGame.Start(startingState: "mid");
        // Replaces the whole list, so that S1 is the only kind of soldier and its count is the
        // player's total.
        game.InTransaction(tx => tx.GetPlayer(1).Data["soldier_list"] = new JsonObject
        {
            ["S1"] = new JsonObject { ["soldier_id"] = "S1", ["curnum"] = soldierCount },
        });
        Assert.Equal(heroCount, (await game.CallOk("AttackAction.viewNPCFormation"))["formation"]!.AsArray().Count);
    }

    [Fact]
    public async Task A_slain_monster_unlocks_the_next_level_and_unused_strikes_are_refunded()
    {
        await using var game = await TestGame.Start("""{"monster_lock_lv":1}""", "mid");
        using var socket = await Connect(game);
        var place = CreateTarget(game, "Monster");

        // The reply gives the moment of arrival, so subtracting the present time yields the
        // one-way travel time. Twice that brings the army home, where the unused strikes have been
        // paid back.
        var travelTime =
            (await Request(socket, ReqMarchOut, CreateMarchBody(11, place, "S1:50", ""","atkNum":10"""))).Long(
            "marchQueueInfo.eTime") - game.Now;
        game.Advance(2 * travelTime);

        game.InTransaction(tx =>
        {
            var (lord, strikes) = (tx.GetPlayer(1), tx.GetPlayer(1).GetTally(Deed.Hunt, "1"));
            // Fewer than the 10 strikes ordered must have been used, or there would be nothing to
            // refund. At 5 power a strike, 3 strikes must leave at least 85 power, whereas paying
            // for all ten would leave 50.
            Assert.InRange(strikes, 1, 9);
            Assert.InRange(lord.Data.Long("a_power"), 100 - 5 * strikes, 100);
            Assert.Equal((CellKind.Empty, 2), (tx.Cells.At(place).Kind, lord.Data.Int("monster_lock_lv")));
        });
    }

    /// <summary>
    /// Follows one attack from its dispatch to the recovery of the victim. The state right after
    /// the battle is checked first, and a month later the army must have regrown and the mails must
    /// be in order.
    /// </summary>
    [Fact]
    public async Task A_defeated_NPC_city_burns_loses_resources_and_its_lord_and_strikes_back()
    {
        await using var game = await TestGame.Start(startingState: "late");
        var (victim, totalWealth, soldiers, arrival, battleCounts) = game.InTransaction(tx =>
        {
            var (lord, enemy) = (tx.GetPlayer(1),
                tx.GetPlayer(tx.Lords.Where("kingdom = 1 AND alliance = 0 AND castle = 12")[0].Id));
            var march = tx.Marches.Send(
                lord, MarchType.Attack, enemy.Place, new Army([("S11", 5000), ("S16", 4000)], []));
            // Taken after the army has left but before it fights, as the baseline for wealth,
            // soldiers and battle counts.
            return (enemy.Id, lord.GetOwnedAmount("R") + enemy.GetOwnedAmount("R"), enemy.SoldiersAtHome, march.End,
                CountBattles(lord, enemy));
        });

        // The extra minute lets the defeated lord launch his strike back, which must then be the
        // one entry in the warning log.
        game.Advance(arrival - game.Now + 60);
        var warning = (await game.CallOk("AttackAction.getArmyInfoLog"))["log"]!.AsArray().Single();
        game.InTransaction(tx =>
        {
            var (enemy, march) = (tx.GetPlayer(victim), tx.Marches.Of(1).Single());
            // The plunder stops at the protected amount: the victim is left with exactly that
            // much.
            Assert.Equal((2, 5, enemy.ProtectedAmount("R")),
                (new Wall(enemy).View.Int("wall_info.fire_type"), (int)enemy.LordState, enemy.GetOwnedAmount("R")));
            // Plunder moves resources but doesn't create or destroy them, and what was taken is
            // still in the cargo of the returning army.
            Assert.Equal(
                totalWealth, march.Lord.GetOwnedAmount("R") + enemy.GetOwnedAmount("R") + march.Cargo.Long("R"));
            // The loser loses three tenths of each kind of soldier, rounded down per kind and not
            // in total: two kinds of 15 give 4 + 4 = 8, not 9.
            Assert.Equal(soldiers.Sum(kind => kind.Amount * 3 / 10), march.Lord.GetTally(Deed.Kill));
            // The index 5 is zero-based, so the sixth word of the report must be the number of
            // kills, written with thousands separators.
            Assert.Equal([$"{march.Lord.GetTally(Deed.Kill):N0}"], tx.Sql.Column<string>(
                "SELECT body -> 'words' ->> 5 FROM letters WHERE body ->> 'key' = 'report_attack_won'"));
            // The player's own count of soldiers on the march must have shrunk along with the
            // army, or the dead would come back when it returns.
            Assert.Equal(march.Army.Size, march.Lord.Soldiers.Sum(kind => kind.Value.Long("march")));
            Assert.Equal((battleCounts.Won + 1, battleCounts.Lost + 1), CountBattles(march.Lord, enemy));
        });
        // Long enough for the victim's army to grow back to its old size and for the player's army
        // to come home. The warning was read before this and is merely compared below.
        game.Advance(30 * Day);

        Assert.Equal((2, true, false),
            (warning.Int("type"), warning.Text("offensive.name") != "", warning.At("offensive.hero") != null));
        Assert.Equal(soldiers, game.InTransaction(tx => tx.GetPlayer(victim).SoldiersAtHome));
        // Sorted by id, the letters show the order of events: the captured lord and the victory
        // come first, and the beaten strike back last.
        Assert.Equal(
            ["report_prisoner", "report_attack_won", "report_defence_won"],
            game.InTransaction(tx =>
                tx.Sql.Column<string>("SELECT body ->> 'key' FROM letters WHERE kind = 6 ORDER BY id")));
    }

    [Fact]
    public async Task An_NPC_that_fights_every_day_keeps_at_least_a_third_of_its_army()
    {
        await using var game = await TestGame.Start(startingState: "late");
        var (allyId, power, soldiers) = game.InTransaction(tx =>
        {
            var host = tx.GetPlayer(1);
            var ally = tx.GetPlayer(
                tx.Lords.Where("alliance = @0 AND id > 1 ORDER BY castle DESC LIMIT 1", host.AllianceId)[0].Id);
            // Some of the ally's soldiers reinforce the player's castle during the whole test.
            tx.Marches.Send(ally, MarchType.Reinforce, host.Place, Army.FromSpareSoldiers(ally, 100));
            // Counted after the reinforcements have left, so that the baseline and the later
            // counts both leave them out.
            return (ally.Id, ally.Data.Long("lord.sword"), CountSoldiersAtHome(ally));
        });
        // Twenty defeats, two a day for ten days, against a wild force of 1L << 40, about 1.1
        // trillion, which the ally can't beat.
        for (var fight = 0; fight < 20; fight++, game.Advance(Day / 2))
            game.InTransaction(tx => FieldBattle.Fight(
                tx, tx.GetPlayer(1).Place, [Force.Wild("", 1L << 40)], [Force.AtHome(tx.GetPlayer(allyId))]));

        Assert.InRange(game.InTransaction(tx => CountSoldiersAtHome(tx.GetPlayer(allyId))), soldiers / 3, soldiers);
        // One day without a fight must be enough for the ally to regain the power he had at the
        // start.
        game.Advance(Day);
        Assert.Equal(power, game.InTransaction(tx => tx.Lords.Find(allyId)!.Power));

        static long CountSoldiersAtHome(Player lord) => lord.SoldiersAtHome.Sum(kind => kind.Amount);
    }

    /// <summary>
    /// Both ways of raising a shield must respect the ban. It ends exactly one day after the act of
    /// war, so the same call succeeds at second 86400.
    /// </summary>
    [Theory]
    [InlineData("BuildingAction.useMainCityBuff")]
    [InlineData("WorldwarAction.setPeaceBuff")]
    public async Task After_making_war_a_lord_cant_use_a_shield_for_a_day(string action)
    {
        await using var game = await TestGame.Start(startingState: "late");
        game.InTransaction(tx => tx.GetPlayer(1).MakeWar());

        Assert.Equal("msg_war_fever", await game.CallForCode(action, ("buffId", "SHIELD_8")));
        game.Advance(Day);
        await game.CallOk(action, ("buffId", "SHIELD_8"));
    }

    /// <summary>
    /// Compares 1000 soldiers of each kind without heroes or opponents. The four values must all
    /// differ, yet the strongest may exceed the weakest by a fifth at most: 1200 against 1000.
    /// </summary>
    [Fact]
    public async Task Soldiers_of_the_same_tier_differ_but_are_about_equally_strong()
    {
        await using var game = await TestGame.Start();
        var strengths = game.InTransaction(tx => ((string[])["S1", "S2", "S3", "S5"]).Select(kind =>
            FieldBattle.MightOf([new Force("", new Army([(kind, 1000)], []), tx.GetPlayer(1))], [])).ToList());

        Assert.Equal(4, strengths.Distinct().Count());
        Assert.InRange(strengths.Max(), strengths.Min(), 1.2 * strengths.Min());
    }

    [Theory]
    [InlineData("mid")]
    [InlineData("late")]
    public async Task The_players_best_army_beats_some_lords_of_his_level_but_not_all(string startingState)
    {
        await using var game = await TestGame.Start(startingState: startingState);
        game.InTransaction(tx =>
        {
            var lord = tx.GetPlayer(1);
            // Strongest kinds first, because the army is filled in this order until it is full.
            var soldiers =
                lord.SoldiersAtHome.OrderByDescending(kind => lord.SoldierRow(kind.Id).Int("strength")).ToList();
            var army = new Army([],
                [.. lord.Heroes.OrderByDescending(hero => hero.Power).Take((int)lord.HeroLimit)
                    .Select(hero => hero.Id)]);
            var capacity = lord.ArmyLimit + army.Heroes.Sum(hero => lord.GetHero(hero).ArmyLimit);
            // army.Size grows with each kind added, so the room left shrinks: with a capacity of
            // 1000, stocks of 700 and 500 give 700 and then 300. Kinds that come after the army is
            // full are added with 0 soldiers.
            foreach (var (id, amount) in soldiers)
                army.Soldiers.Add((id, Math.Min(amount, capacity - army.Size)));
            var castleLevel = lord.FinishedLevel(Player.CastleSlot);
            // Takes up to 60 NPCs whose castles are within two levels of the player's. The
            // player's might is measured against the given opponent, and a tie counts as a defeat.
            var victoryCounts = tx.Lords.Where(
                "id >= @0 AND castle BETWEEN @1 AND @2 LIMIT 60", Lords.FirstNpcId, castleLevel - 2, castleLevel + 2)
                .ConvertAll(other => Force.AtHome(tx.GetPlayer(other.Id)))
                .CountBy(other =>
                    FieldBattle.MightOf([new Force("", army, lord)], [other]) > FieldBattle.MightOf([other], []))
                .ToDictionary();

            // An outcome that doesn't occur is missing from the dictionary and counts as 0, which
            // fails. With 60 opponents, 3 to 57 means that at least three are beaten and at least
            // three are not.
            Assert.All([true, false], isWon => Assert.InRange(victoryCounts.GetValueOrDefault(isWon), 3, 57));
        });
    }

    [Theory]
    [InlineData(200, true)]
    [InlineData(3000, false)]
    public async Task Gatherers_are_driven_off_only_by_a_stronger_army(int strangerSoldiers, bool isDrivenOff)
    {
        await using var game = await TestGame.Start(startingState: "mid");
        var place = CreateTarget(game, "Resource");
        // Works inside the caller's transaction, which it reaches through the lord.
        March Send(Player lord, int count) => lord.Tx.Marches.Send(
            lord, MarchType.Gather, place, new Army([("S1", count)], []));
        var stranger = game.InTransaction(tx =>
        {
            var lord = tx.GetPlayer(tx.Lords.Where("kingdom = 1 AND alliance = 0 AND castle = 7")[0].Id);
            lord.ChangeSoldiers("S1", strangerSoldiers);
            tx.Cells.Put(tx.Cells.At(place) with { Data = new JsonObject { ["type"] = 1, ["lv"] = 8 } });
            return Send(lord, strangerSoldiers);
        });
        // The stranger has to be at the cell before the player's 700 soldiers are sent, or there
        // would be nobody to drive off.
        game.Advance(stranger.End - game.Now);

        game.Advance(game.InTransaction(tx => Send(tx.GetPlayer(1), 700).End) - game.Now);

        // Against 200 soldiers the cell goes to player 1; against 3000 it stays with the stranger.
        // In both cases there was a fight, so the map shows one fire.
        Assert.Equal(isDrivenOff ? 1 : stranger.OwnerId, game.InTransaction(tx => tx.Cells.At(place).OwnerId));
        Assert.Single((await game.CallOk("GroupAction.getMapViewPos"))["mini_map_fire_list"]!.AsObject());
    }

    [Fact]
    public async Task A_transport_brings_an_ally_its_load_minus_the_tax()
    {
        await using var game = await TestGame.Start(startingState: "mid");
        using var socket = await Connect(game);
        var place = CreateTarget(game, "Ally");
        (long Own, long Allys) CountResources() =>
            game.InTransaction(tx =>
                (tx.GetPlayer(1).GetOwnedAmount("R"), tx.GetPlayer(tx.Cells.At(place).OwnerId).GetOwnedAmount("R")));
        var before = CountResources();

        var sent = await Request(socket, ReqMarchOut,
            CreateMarchBody(2, place, "", ""","resources":[{"k":"R","v":1000}]"""));
        // The rate is read from the march while it is under way, so the test doesn't depend on a
        // fixed tax.
        var tax = game.InTransaction(tx => tx.Marches.Of(1).Single().Data.Double("tax"));
        game.Advance(sent.Long("marchQueueInfo.eTime") - game.Now);

        Assert.InRange(tax, 0.01, 0.9);
        // The sender pays the full 1000 and the tax is taken from what the ally receives: at a
        // rate of 0.25 he would get 750.
        Assert.Equal((before.Own - 1000, before.Allys + 1000 - (long)Math.Round(1000 * tax)), CountResources());
    }

    /// <summary>
    /// The loser loses 30%. The winner loses 30% times the square of the loser's size divided by
    /// his own: 1000 against 500 gives 0.3 * 0.25 = 7.5%, or 75 of 1000, and 1000 against 100 gives
    /// 0.3%, or 3. Equal armies lose 30% each, and the attacker counts as beaten.
    /// </summary>
    [Theory]
    [InlineData(1000, 1000, false, 700, 700)]
    [InlineData(1000, 500, true, 925, 350)]
    [InlineData(100, 1000, false, 70, 997)]
    public async Task Losses_depend_on_the_strength_of_both_armies(
        int attackerCount, int defenderCount, bool isWon, int attackersLeft, int defendersLeft)
    {
        await using var game = await TestGame.Start();
        game.InTransaction(tx =>
        {
            // Both sides are real marches, so that the losses can be read from their armies after
            // the battle.
            var (attacker, defender) =
                (SendToCamp(tx.GetPlayer(1), attackerCount), SendToCamp(Player.Create(tx), defenderCount));

            var battle = FieldBattle.Fight(tx, attacker.Target, [Force.Of(attacker)], [Force.Of(defender)]);

            Assert.Equal(
                (isWon, attackersLeft, defendersLeft),
                (battle.IsWon, (int)attacker.Army.Size, (int)defender.Army.Size));
        });

        static March SendToCamp(Player lord, int count)
        {
            lord.ChangeSoldiers("S1", count);
            // The buff ends one second from now, so it still counts when the army is sent in the
            // same transaction.
            lord.SetTimedBuff("10_march_size", 9, lord.Now + 1);
            return lord.Tx.Marches.Send(
                lord, MarchType.Camp, lord.Tx.Cells.NearestFreePlace(lord.Place)!.Value, new Army([("S1", count)], []));
        }
    }

    [Fact]
    public async Task A_captured_hallow_changes_its_holder_and_is_protected_for_a_while()
    {
        await using var game = await TestGame.Start(startingState: "mid");
        game.InTransaction(tx =>
        {
            var (lord, holder) = (tx.GetPlayer(1), tx.GetPlayer(Hallows.HoldersIn(tx, 1).Long("HALLOWS_1")));
            Hallows.Capture(lord, holder);
            // The former holder tries to take the hallow back at once. Because it is protected
            // after its capture, this must change nothing, and the player still wears it.
            Hallows.Capture(holder, lord);
            Assert.Equal(("HALLOWS_1", null), (Hallows.WornBy(lord), Hallows.WornBy(holder)));
        });
        // The refusal is about peace for the wearer of a hallow and has a different code from the
        // ban after making war.
        Assert.Equal("msg_paix_04", await game.CallForCode("WorldwarAction.setPeaceBuff"));
        var castleCell = game.InTransaction(tx => new CellViews(tx).GetRecord(tx.Cells.At(tx.GetPlayer(1).Place)));
        Assert.Equal("HALLOWS_1", castleCell.Text("info.hallowId"));
        var hallows = (await game.CallOk("HallowsAction.hallowsList"))["list"]!.AsArray();
        Assert.Equal((6, Player.UidkOf(1)), (hallows.Count, hallows[0].Text("owner")));
    }

    [Fact]
    public async Task NPCs_scout_and_raid_a_connected_player_who_wins()
    {
        await using var game = await TestGame.Start(startingState: "mid");
        using var socket = await Connect(game);

        // Three hours pass in 36 steps of 300 seconds instead of one jump, which would resemble a
        // sleeping computer. In that time exactly one scouting report and one won defence must
        // arrive, in this order.
        for (var i = 0; i < 36; i++)
            game.Advance(300);

        // Selects only mails that contain the position of another lord's castle.
        Assert.Equal(
            ["report_scouted", "report_defence_won"],
            game.InTransaction(tx => tx.Sql.Column<string>(
                """
                SELECT body ->> 'key' FROM letters JOIN lords ON lords.x = body ->> '$.pos.x' AND lords.y = body ->> '$.pos.y'
                WHERE lords.id > 1 AND body ->> 'key' IN ('report_scouted', 'report_defence_won') ORDER BY letters.id
                """)));
    }

    [Fact]
    public async Task Auto_gathering_sends_the_best_soldiers_too()
    {
        await using var game = await TestGame.Start(startingState: "late");
        game.InTransaction(static tx =>
        {
            var lord = tx.GetPlayer(1);
            // The list is copied because ChangeSoldiers alters the soldiers while the loop runs.
            // Afterwards S21 is the only kind left, so a march can't be made up of weaker
            // soldiers.
            foreach (var (id, count) in lord.SoldiersAtHome.ToList())
                lord.ChangeSoldiers(id, -count);
            lord.ChangeSoldiers("S21", 60000);
            return 0;
        });
        await game.CallOk("AutoCollectAction.useItem", ("itemId", "AUTO_COLLECT1"));
        game.Advance(60);

        Assert.NotEmpty(game.InTransaction(static tx => tx.Marches.Of(1)));
    }

    [Fact]
    public async Task Auto_gathering_goes_on_until_its_time_is_used_up()
    {
        await using var game = await TestGame.Start(startingState: "late");
        await game.CallOk("AutoCollectAction.useItem", ("itemId", "AUTO_COLLECT1"));
        game.Advance(60);
        var paused = await game.CallOk("AutoCollectAction.stop");
        // The pause lasts a day, so armies already out can come home and the tally is settled
        // before it is read.
        game.Advance(Day);
        var gatheredBefore = game.InTransaction(tx => tx.GetPlayer(1).GetTally(Deed.Gather));
        var resumed = await game.CallOk("AutoCollectAction.start");
        game.Advance(30 * Day);

        // 28740 is eight hours, 28800 seconds, minus the minute before the stop: the day of pause
        // must not use up the time.
        Assert.Equal(
            (2, 1, 28740), (paused.Int("info.status"), paused.Int("data.1.run"), resumed.Int("info.leftTime")));
        // After the restart more must be gathered than in the first minute's round, which shows
        // that new armies are sent repeatedly. None may be out once the time is used up.
        Assert.InRange(game.InTransaction(tx => tx.GetPlayer(1).GetTally(Deed.Gather)), 2 * gatheredBefore + 1,
            long.MaxValue);
        Assert.Empty(game.InTransaction(tx => tx.Marches.Of(1)));
    }

    [Fact]
    public async Task Reinforcements_are_announced_at_login_can_be_sped_up_and_turn_back_if_the_host_moves()
    {
        await using var game = await TestGame.Start("""{"bagView":{"item_list":{"MARCH2":1}}}""", startingState: "mid");
        // The ally's army leaves before the player connects, so the client can learn of it only at
        // login.
        var (id, end) = game.InTransaction(tx =>
        {
            var host = tx.GetPlayer(1);
            var ally = tx.GetPlayer(
                tx.Lords.Where("kingdom = 1 AND id > 1 AND alliance = @0 LIMIT 1", host.AllianceId)[0].Id);
            var march = tx.Marches.Send(ally, MarchType.Reinforce, host.Place, Army.FromSpareSoldiers(ally, 100));
            return (march.Id, march.End);
        });

        using var socket = await Connect(game);
        Assert.Equal($"{id}", (await Request(socket, 1064, "{}", 1114)).Text("marchId"));
        // The host speeds up a march that belongs to the ally. The new arrival must be at least
        // one second earlier than the old one.
        Assert.InRange((await Request(socket, 1065, $$"""{"mId":"{{id}}","itemId":"MARCH2"}""", 1307)).Long("endTime"),
            game.Now, end - 1);

        // No time passes between the move and the check, so the reinforcements must turn back as
        // part of the move itself.
        game.InTransaction(tx => tx.GetPlayer(1).MoveTo(tx.Cells.NearestFreePlace(tx.GetPlayer(1).Place)!.Value));
        Assert.Equal(MarchPhase.Back, game.InTransaction(tx => tx.Marches.Find(id)!.Phase));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task A_city_whose_wall_burns_down_moves_and_its_lord_is_notified(bool isConnected)
    {
        await using var game = await TestGame.Start("""{"bagView":{"item_list":{"WALLHP1":1}}}""", "mid");
        // The socket isn't disposed here, because ReadNextWallMessage takes it over and closes it.
        var socket = isConnected ? await Connect(game) : null;
        var field = CreateTarget(game, "Resource");
        var before = game.InTransaction(tx =>
        {
            var lord = tx.GetPlayer(1);
            tx.Marches.Send(lord, MarchType.Gather, field, new Army([("S1", 10)], []));
            lord.Data.Set("wall_data.wall_info.hp", 300L);
            new Wall(lord).SetOnFire();
            return lord.Place;
        });
        game.Advance(100);
        await game.CallOk("ItemAction.useAllItem", ("itemId", "WALLHP1"), ("itemNum", 1));
        // The repair at second 100 delays the collapse. The city must still stand at second 199
        // and move at second 200, so the time is split to check both sides of that moment.
        game.Advance(99);
        Assert.Equal(before, game.InTransaction(tx => tx.GetPlayer(1).Place));

        game.Advance(1);

        game.InTransaction(tx =>
        {
            var (lord, wall) = (tx.GetPlayer(1), new Wall(tx.GetPlayer(1)));
            Assert.NotEqual(before, lord.Place);
            // The move must leave an intact wall without fire and no army in the field, so the
            // gatherers sent at the start have to be back too.
            Assert.Equal((wall.Row.Long("wall_durability"), 0, 0),
                (wall.Hp, wall.View.Int("wall_info.fire_type"), tx.Marches.Of(1).Count));
            // Sets the wall on fire again, as an attack on the castle's new position would.
            wall.SetOnFire();
            wall.NotifyFire();
        });
        // Expects 3, the news of the move, and not the 1 of a burning wall, although a new fire
        // has been reported since. A player who signs in late must hear of the move first as well.
        Assert.Equal(3, await ReadNextWallMessage(game, socket));
    }

    [Fact]
    public async Task A_lord_who_signs_in_while_his_wall_burns_is_notified()
    {
        await using var game = await TestGame.Start(startingState: "mid");
        game.InTransaction(static tx =>
        {
            var enemy = tx.GetPlayer(tx.Lords.Where("kingdom = 1 AND id > 1 AND alliance = 0 LIMIT 1")[0].Id);
            enemy.ChangeSoldiers("S1", 5_000_000);
            var home = tx.Cells.At(tx.GetPlayer(1).Place);
            var march = tx.Marches.Send(enemy, MarchType.Attack, home.Place, new Army([("S1", 5_000_000)], []));
            // Handles the arrival directly instead of waiting for the travel time, so the battle
            // is over and the wall burns before the player signs in.
            march.Handler.OnArrived(march, home);
        });
        Assert.Equal(1, await ReadNextWallMessage(game, null));
    }

    /// <param name="socket">The player's connection, or null to open one and sign the player in.</param>
    private static async Task<int> ReadNextWallMessage(TestGame game, ClientWebSocket? socket)
    {
        // Disposes the socket it was given too, so a caller can't use it afterwards.
        using var connection = socket ?? await game.Client.OpenSocket();
        var message = socket != null
            ? await TestClient.ReadNext(connection)
            : await TestClient.Request(connection, 1010, $$"""{"uidk":"1_1","ticket":"{{game.Client.Ticket}}"}""");
        // The first frame is checked before another is read, because the answer to the sign-in may
        // itself be the message looked for.
        while (message.Number != (int)Shell.Pb3.Proto.Types.No.AckSysCityBrokenId)
            message = await TestClient.ReadNext(connection);
        return JsonNode.Parse(message.Text)!.Int("msg");
    }

    /// <summary>
    /// The name of a cell kind creates such a cell of type 1 and level 1 near the player; the other
    /// names choose an existing lord's castle. The first matching lord is taken, and the call fails
    /// if there is none.
    /// </summary>
    private static Place CreateTarget(TestGame game, string target) => game.InTransaction(tx =>
    {
        var lord = tx.GetPlayer(1);
        // Has to come before the parsing below, because Empty is a cell kind too and would
        // otherwise be written to the map as a cell with data.
        if (target == "Empty")
            return tx.Cells.NearestFreePlace(lord.Place)!.Value;
        if (Enum.TryParse<CellKind>(target, out var kind))
        {
            var place = tx.Cells.NearestFreePlace(lord.Place)!.Value;
            tx.Cells.Put(new Cell(place, kind, new JsonObject { ["type"] = 1, ["lv"] = 1 }));
            return place;
        }
        // Alliance 0 means that a lord has none, so "Enemy" and "Shielded" both pick a lord
        // without an alliance.
        var other = tx.Lords.Where(
            "kingdom = 1 AND id > 1 AND alliance = @0 LIMIT 1", target == "Ally" ? lord.AllianceId : 0)[0];
        if (target == "Shielded")
            tx.GetPlayer(other.Id).SetTimedBuff(Protection.Shield, 1, tx.Now + 60);
        return other.Place;
    });

    /// <summary>
    /// Soldiers are given as "kind:amount", so "S1:10" becomes k = S1 and v = 10. An empty string
    /// splits into one empty part, which fills both fields and stands for no soldiers. Extra fields
    /// follow the formation directly and must therefore start with a comma. The hero H21 joins each
    /// army made here.
    /// </summary>
    private static string CreateMarchBody(int type, Place target, string soldiers, string extraFields = "") => $$"""
        {"k":1,"x":{{target.X}},"y":{{target.Y}},"tp":{{type}},"formation":{"hero":[{"k":"H21","v":"0"}],
         "soldier":[{"k":"{{soldiers.Split(':')[0]}}","v":"{{soldiers.Split(':')[^1]}}"}]}{{extraFields}}}
        """;

    /// <summary>
    /// Frames with other numbers are dropped, since the server also sends messages that nobody
    /// asked for. An error ends the wait as well and is returned like a reply, so the caller has to
    /// look at its "code" to tell them apart.
    /// </summary>
    internal static async Task<JsonNode> Request(ClientWebSocket socket, short number, string body,
        int replyNumber = AckMarchQueueInfo)
    {
        var frame = await TestClient.Request(socket, number, body);
        while (frame.Number != replyNumber && frame.Number != AckErr)
            frame = await TestClient.ReadNext(socket);
        return JsonNode.Parse(frame.Text)!;
    }

    /// <summary>
    /// Signs in as player 1 and waits for an answer before returning, so that later requests come
    /// from a known player. The caller owns the socket and has to dispose it.
    /// </summary>
    internal static async Task<ClientWebSocket> Connect(TestGame game)
    {
        var socket = await game.Client.OpenSocket();
        await TestClient.Request(socket, 1010, $$"""{"uidk":"1_1","ticket":"{{game.Client.Ticket}}"}""");
        return socket;
    }

    /// <summary>Returns the victories in the winner's profile and the defeats in the loser's profile.</summary>
    private static (int Won, int Lost) CountBattles(Player winner, Player loser) =>
        (Profile.Statistics(winner).Int("1.1"), Profile.Statistics(loser).Int("1.2"));
}
