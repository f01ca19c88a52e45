/*
 * Runs the server through situations that concern the whole world: refused transactions, jobs that
 * outlive a restart, older databases and a clock that is set back. Tests that need one running
 * game use TestGame. Those that restart the server or edit its database call StartServer, which
 * reuses the folder and clock of the test, so a later server continues the same world. Such a test
 * must dispose one server before it starts the next or opens the database itself.
 */
using System.Net;
using System.Text;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Logging.Abstractions;

namespace Movra.Server.Tests;

/// <summary>Tests what all features share: transactions, the scheduler, the calendar, the map and its lords.</summary>
public sealed class WorldTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance for each test case, so no two cases share a folder or a clock.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("movra-world").FullName;
    private readonly TestClock _clock = new();

    private string DatabaseFile => Path.Combine(_folder, "players.db");

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public async Task A_refusal_undoes_all_changes()
    {
        await using var game = await TestGame.Start();
        var gold = game.InTransaction(tx => tx.GetPlayer(Lords.FirstNpcId).GetOwnedAmount("G"));

        // The refusal comes last, when another player's goods and the world data have already
        // changed, so there is something to undo.
        Assert.Throws<RefusalException>(() => game.InTransaction(tx =>
        {
            tx.GetPlayer(Lords.FirstNpcId).ChangeGoods("G", 5);
            tx.WorldData("note")["text"] = "lost";
            tx.GetPlayer(1).ChangeGoods("D", -1_000_000);
        }));

        Assert.Equal(
            (gold, 0),
            game.InTransaction(tx => (tx.GetPlayer(Lords.FirstNpcId).GetOwnedAmount("G"), tx.WorldData("note").Count)));
    }

    [Fact]
    public async Task A_scheduled_job_runs_once_despite_restarts_and_a_failing_one_delays_no_others()
    {
        // Kept outside the block because the later servers must look at the same cell.
        Place place;
        await using (var server = await StartServer())
        {
            place = server.Transactions.Run(tx =>
            {
                var resourceCell =
                    tx.Cells.In(Area.Around(1, 360, 200)).First(cell => cell.Kind == CellKind.Resource).Place;
                tx.Cells.ClearForAnHour(resourceCell);
                // No cell is called "nowhere", so this job fails whenever it runs. It is due
                // before the other one and would hold it up if a failure stopped the queue.
                tx.Scheduler.Schedule("Regrow", "nowhere", tx.Now + Calendar.SecondsPerDay);
                tx.Scheduler.Schedule("Regrow", resourceCell, tx.Now + 30 * Calendar.SecondsPerDay);
                return resourceCell;
            });
        }

        // The days add up to 29, 31 and 71. The job for the cell is due on day 30, so the cell is
        // still empty at first and has its resource at the second start.
        foreach (var (days, kind) in new[] { (29, CellKind.Empty), (2, CellKind.Resource), (40, CellKind.Camp) })
        {
            _clock.Time += TimeSpan.FromDays(days);
            await using var server = await StartServer();
            server.Transactions.Run(tx =>
            {
                Assert.Equal(kind, tx.Cells.At(place).Kind);
                // The failed job was overdue at each start and has been put off by an hour from
                // then.
                Assert.Equal(tx.Now + Calendar.SecondsPerHour, tx.Scheduler.TimeOf("Regrow", "nowhere"));
                // Puts something else on the cell after the job has run. If the job ran again by
                // day 71, the camp would be gone.
                if (kind == CellKind.Resource)
                    tx.Sql.Run("INSERT INTO cells VALUES (1, @0, @1, 2, 1, 0, '{}')", place.X, place.Y);
            });
        }
    }

    [Fact]
    public async Task A_change_by_another_player_is_pushed_and_doesnt_count_as_a_login()
    {
        await using var game = await TestGame.Start();
        using var socket = await game.Client.Connect();
        game.Advance(Calendar.SecondsPerDay);
        // Clears messages that have already arrived, so that the next one read comes from the
        // change below.
        await TestClient.SkipMessages(socket);

        game.InTransaction(tx => tx.GetPlayer(1).ChangeGoods("G", 7));

        var push = await TestClient.ReadNext(socket);
        // The push carries the new total, 50,000 + 7, not the difference.
        Assert.Equal((1083, 50_007), (push.Number, (int)JsonNode.Parse(push.Text)!["money"]!["G"]!));
        // A day has passed, but the player has sent no request since, so the count stays at 1.
        Assert.Equal(1, game.InTransaction(tx => tx.GetPlayer(1).Data.Int("login_days")));
    }

    [Fact]
    public async Task Deeds_count_in_total_for_the_day_and_for_the_period()
    {
        await using var game = await TestGame.Start();
        // The steps add up to day 0, 1 and 7. Each visit adds 3: the total grows to 9, the day
        // starts anew each time, and the week still includes the first visit on day 1 but not on
        // day 7.
        foreach (var (days, expected) in new[] { (0, (3, 3, 3)), (1, (6, 3, 6)), (6, (9, 3, 3)) })
        {
            game.Advance(days * Calendar.SecondsPerDay);
            game.InTransaction(tx =>
            {
                var player = tx.GetPlayer(1).RecordRequest();
                player.CountDeed(Deed.Train, 3, "S1");
                player.CountDeed(Deed.Train, 4, "S2");
                // The goal is limited to S1, so the 4 trained S2 must not count.
                var goal = new Goal(new JsonObject { ["deed"] = Deed.Train }, "S1");
                var week = tx.Calendar.Running("WEEK")!.Value.Id;
                // The type argument converts the int tuple from the array to the long values that
                // Progress returns.
                Assert.Equal<(long, long, long)>(
                    expected,
                    (goal.Progress(player), goal.Progress(player, player.Today), goal.Progress(player, week)));
            });
        }
    }

    [Fact]
    public async Task NPCs_live_on_land_and_keep_their_rank_when_they_are_loaded()
    {
        await using var game = await TestGame.Start();
        // The limit of 2000 is above the 1601 entries, so the page holds the whole ranking.
        var before = game.InTransaction(tx => Rankings.Page(tx, RankingQuery.OfLords("power", 1), 0, 2000));
        Assert.Equal(1601, before.Count);
        game.InTransaction(tx =>
        {
            var lords = tx.Lords.Where("1");
            Assert.All(lords,
                lord => Assert.True(tx.Cells.TerrainOf(lord.Place.Kingdom).IsHabitable(lord.Place.X, lord.Place.Y)));
            // The counts match only if no two lords share a place or a name.
            Assert.Equal(lords.Count, lords.DistinctBy(lord => lord.Place).DistinctBy(lord => lord.Name).Count());
            // Takes a sample, such as ranks 1, 201 and 401, and loads each as a full player. The
            // castle level in the list of lords must match the one in the loaded data.
            foreach (var standing in before.Where(standing => standing.Rank % 200 == 1))
                Assert.Equal(
                    tx.Lords.Find(standing.ParticipantId)!.Castle,
                    tx.GetPlayer(standing.ParticipantId).FinishedLevel(Player.CastleSlot));
        });

        // Loading the sample must not have changed anyone's power or rank.
        Assert.Equal(before, game.InTransaction(tx => Rankings.Page(tx, RankingQuery.OfLords("power", 1), 0, 2000)));
        Assert.Equal(
            before[700], game.InTransaction(tx =>
                Rankings.StandingOf(tx, RankingQuery.OfLords("power", 1), before[700].ParticipantId)));
    }

    [Theory]
    [InlineData("new", 1)]
    [InlineData("mid", 12)]
    [InlineData("late", 25)]
    public async Task New_players_have_the_castle_and_soldiers_of_their_starting_state(string startingState,
        int castleLevel)
    {
        await using var game = await TestGame.Start(startingState: startingState);
        Assert.Equal(castleLevel, await game.GetNumber("maincity.building_list.1.build_lv"));
        // The "new" state must have no S6 at all, the other two at least one.
        Assert.Equal(castleLevel > 1, await game.GetNumber("soldier_list.S6.curnum") > 0);
    }

    [Fact]
    public async Task An_early_database_without_a_world_keeps_its_players_and_hides_their_identities()
    {
        const string Guest = "guest-of-the-first-hour";
        var data = NewPlayer.CreateData(new GameTables(TestGame.DownloadFolder, NullLogger.Instance), 7, 0);
        data.Merge(new JsonObject { ["x"] = 900, ["y"] = 102, ["lord"] = new JsonObject { ["name"] = "Elder" } });
        // Without pooling, the connection lets go of the file when it is disposed, before the
        // server opens it.
        using (var connection = new SqliteConnection($"Data Source={DatabaseFile};Pooling=False"))
        {
            connection.Open();
            using var command = connection.CreateCommand();
            // Creates just the two tables for players and identities, so the server has to add the
            // rest of the world. ToJsonString escapes apostrophes, so the JSON can stand between
            // SQL quotes.
            command.CommandText = $$"""
                CREATE TABLE players (id INTEGER PRIMARY KEY AUTOINCREMENT, data TEXT NOT NULL, own TEXT NOT NULL, avatar BLOB);
                CREATE TABLE identities (uid TEXT PRIMARY KEY, kind TEXT NOT NULL, player INTEGER NOT NULL, password TEXT, name TEXT NOT NULL);
                INSERT INTO players VALUES (7, '{{data.ToJsonString()}}', '{}', NULL);
                INSERT INTO identities VALUES ('{{Guest}}', 'GU', 7, NULL, '');
                """;
            command.ExecuteNonQuery();
        }

        await using (var server = await StartServer())
        {
            using var client = await TestClient.SignIn(server, Guest);
            var player = await client.CallOk("IndexAction.run");
            Assert.Equal("Elder", (string?)player["lord"]!["name"]);
            // Whatever the stored position was, the player must end up on a cell of the map.
            Assert.True(Terrain.IsCell((int)player["x"]!, (int)player["y"]!));
        }
        // Runs after the server has closed its files. Latin1 turns every byte into one character,
        // so the plain text of the identity would be found anywhere in a binary file, even in
        // space that is no longer used.
        Assert.All(Directory.GetFiles(_folder),
            file => Assert.DoesNotContain(Guest, Encoding.Latin1.GetString(File.ReadAllBytes(file))));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Correcting_a_clock_that_was_ahead_doesnt_stop_the_game(bool isRestarted)
    {
        _clock.Time += TimeSpan.FromDays(400);
        // Not an "await using", because the variable gets a second server when the case restarts.
        var server = await StartServer();
        using (var client = await TestClient.SignIn(server))
            await client.CallOk(
                "BuildingAction.trainSoldier", TestGame.Fields("build_idu=41&soldier_id=S1&num_soldier=1&quick=0"));

        // The training was started 400 days ahead of the corrected time. It must still be finished
        // an hour from now, both in a running server and after a restart.
        _clock.Time -= TimeSpan.FromDays(400);
        if (isRestarted)
        {
            await server.DisposeAsync();
            server = await StartServer();
        }
        using (var client = await TestClient.SignIn(server))
        {
            _clock.Time += TimeSpan.FromHours(1);
            await client.CallOk("BuildingAction.finishTrain", TestGame.Fields("build_idu=41&type=0"));
        }
        await server.DisposeAsync();
    }

    [Fact]
    public async Task Existing_lords_are_updated_when_the_tables_change()
    {
        // Signing in creates the player whose row is changed below.
        await using (var server = await StartServer())
            (await TestClient.SignIn(server)).Dispose();
        using (var connection = new SqliteConnection($"Data Source={DatabaseFile};Pooling=False"))
        {
            connection.Open();
            using var command = connection.CreateCommand();
            // Plants a wrong buff and a table mark that can't match the current one. The next
            // start must notice the mark and compute the buff again, which gives 0.
            command.CommandText = """
                UPDATE players SET data = json_set(data, '$.update_buff.10_spd_build', 9), own = json_set(own, '$.tables', 'earlier')
                """;
            command.ExecuteNonQuery();
        }
        await using (var server = await StartServer())
            Assert.Equal(0, server.Transactions.Run(static tx => tx.GetPlayer(1).Buff("10_spd_build")));
    }

    [Theory]
    [InlineData("Host", "example.org")]
    [InlineData("Origin", "http://example.org")]
    [InlineData("Origin", "null")]
    [InlineData("Sec-Fetch-Site", "cross-site")]
    public async Task Requests_from_other_websites_are_refused(string header, string value)
    {
        await using var game = await TestGame.Start();
        // Without the extra header the request reaches the game, which answers the overlong uid
        // with its own code. The 403 below is therefore due to the header.
        Assert.Equal("tcp_msg_10011", await game.CallForCode("IndexAction.index", ("uid", new string('u', 5000))));
        game.Client.Http.DefaultRequestHeaders.Add(header, value);
        Assert.Equal(HttpStatusCode.Forbidden, (await game.Client.Http.GetAsync("ping")).StatusCode);
    }

    private Task<LoopbackServer> StartServer() =>
        LoopbackServer.StartAsync(
            new LoopbackOptions { ContentFolder = TestGame.DownloadFolder, Clock = _clock,
                DatabaseFile = DatabaseFile });
}
