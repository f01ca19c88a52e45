using System.Text;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;

namespace Movra.Server.Tests;

/// <summary>
/// Checks that the server names a damaged file and says how to repair it, that this advice works, and that the players'
/// database survives crashes, backups and updates.
/// </summary>
public sealed class DamagedFilesTests : IDisposable
{
    private const string RestoreBackup = "put back", MoveAway = "move away", Reinstall = "install";

    private readonly string _folder = Directory.CreateTempSubdirectory("movra-damaged-").FullName;

    private string Players => Path.Combine(_folder, "data", "players.db");

    private string Content => Path.Combine(_folder, "download");

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Theory]
    [InlineData("players.db", "noise", "put back a backup, or move it away", MoveAway, false)]
    [InlineData("players.db", "noise", "put back a backup, or move it away", RestoreBackup, true)]
    [InlineData("players.db", "cut", "put back a backup, or move it away", RestoreBackup, true)]
    [InlineData("players.db", "empty", "put back a backup, or move it away", MoveAway, false)]
    [InlineData("players.db", "folder", "is a folder; move it away", MoveAway, false)]
    [InlineData("*_bundle.json", "cut", "Reinstall the game", Reinstall, true)]
    [InlineData("*_bundle.json", "empty", "Reinstall the game", Reinstall, true)]
    [InlineData("*_update.json", "noise", "Reinstall the game", Reinstall, true)]
    [InlineData("script_*.zip", "cut", "Reinstall the game", Reinstall, true)]
    public async Task Following_the_advice_about_a_damaged_file_repairs_the_game(
        string name, string damage, string advice, string remedy, bool isPlayerKept)
    {
        await PlayUntilKilled();
        var file = name == "players.db"
            ? Players
            : Directory.GetFiles(Content, name, SearchOption.AllDirectories).Single();
        var intactContent = File.ReadAllBytes(file);
        DamageFile(file, damage);

        var fault = await Assert.ThrowsAnyAsync<Exception>(Start);
        Assert.True(LoopbackServer.IsEnvironmentError(fault));
        Assert.Contains(file, fault.Message);
        Assert.Contains(advice, fault.Message);

        if (remedy == MoveAway)
            Directory.Move(file, file + ".away");
        else
            File.WriteAllBytes(file, remedy == RestoreBackup ? File.ReadAllBytes(Players + ".backup") : intactContent);
        await using var server = await Start();
        using var client = await TestClient.SignIn(server, "anna");
        Assert.Equal(isPlayerKept ? 11 : 10,
            (int)(await client.Ok("IndexAction.run"))["bagView"]!["item_list"]!["SPD1"]!);
    }

    /// <summary>
    /// The new tables can't be created because an index already has the name of one of them. A full disk has the same
    /// effect.
    /// </summary>
    [Fact]
    public async Task The_server_doesnt_start_if_its_tables_cannot_be_created()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Players)!);
        using (var other = new SqliteConnection($"Data Source={Players};Pooling=False"))
        {
            other.Open();
            using var command = other.CreateCommand();
            command.CommandText = "CREATE TABLE things (name TEXT); CREATE INDEX facts ON things (name)";
            command.ExecuteNonQuery();
        }
        Assert.Contains("already an index named facts", (await Assert.ThrowsAsync<SqliteException>(Start)).Message);
    }

    [Fact]
    public async Task A_running_server_keeps_its_tables_while_a_newer_version_is_installed()
    {
        await PlayUntilKilled();
        await using var server = await Start();
        using var client = await TestClient.SignIn(server, "anna");
        File.Delete(Directory.GetFiles(Content, "script_*.zip", SearchOption.AllDirectories).Single());
        Assert.NotEmpty((JsonArray)(await client.Ok("FeedAction.divineInfo"))["turntable"]!);
        await client.Ok("FeedAction.divineLottery");
    }

    [Fact]
    public async Task Data_deleted_by_an_earlier_version_is_wiped_from_the_file()
    {
        await PlayUntilKilled();
        using (var earlier = new SqliteConnection($"Data Source={Players};Pooling=False"))
        {
            earlier.Open();
            using var command = earlier.CreateCommand();
            command.CommandText = """
                PRAGMA secure_delete = OFF; CREATE TABLE earlier (uid TEXT); INSERT INTO earlier VALUES ('swordfish'); DROP TABLE earlier;
                PRAGMA user_version = 0; PRAGMA wal_checkpoint(TRUNCATE)
                """;
            command.ExecuteNonQuery();
        }
        Assert.Contains("swordfish", Encoding.Latin1.GetString(File.ReadAllBytes(Players)));
        await (await Start()).DisposeAsync();
        Assert.DoesNotContain("swordfish", Encoding.Latin1.GetString(File.ReadAllBytes(Players)));
    }

    [Fact]
    public async Task Wiping_an_earlier_versions_file_waits_for_a_running_transaction()
    {
        using var database = new Database(Players);
        using var command = new SqliteConnection($"Data Source={Players};Pooling=False").CreateCommand();
        command.Connection!.Open();
        command.CommandText = "PRAGMA user_version = 0";
        command.ExecuteNonQuery();
        command.Connection.Dispose();
        Task? wiping = null;
        database.InTransaction(sql =>
        {
            wiping = Task.Run(database.Vacuum);
            Assert.False(wiping.Wait(200));
            return sql.Run("INSERT INTO facts (key, value) VALUES ('a', 'b')");
        });
        await wiping!;
    }

    [Fact]
    public async Task A_copy_of_the_players_file_is_a_complete_backup_even_while_they_play()
    {
        var clock = new TestClock { Time = DateTimeOffset.UtcNow };
        var options = new LoopbackOptions { ContentFolder = TestGame.Downloads, DatabaseFile = Players, Clock = clock };
        await using (var server = await LoopbackServer.StartAsync(options))
        {
            using var player = await TestClient.SignIn(server, "anna");
            await player.Ok("ShopAction.buy", ("item_id", "SPD1"), ("item_num", 1));
            clock.Time += TimeSpan.FromMinutes(5);
            await player.Ok("IndexAction.run");
            File.Copy(Players, Players + ".backup");
        }
        await using var again = await LoopbackServer.StartAsync(new LoopbackOptions
        {
            ContentFolder = TestGame.Downloads, DatabaseFile = Players + ".backup", Clock = clock,
        });
        using var client = await TestClient.SignIn(again, "anna");
        Assert.Equal(11, (int)(await client.Ok("IndexAction.run"))["bagView"]!["item_list"]!["SPD1"]!);
    }

    [Fact]
    public void A_restored_backup_ignores_the_log_of_a_killed_server()
    {
        using (var database = new Database(Players))
        {
            SaveArmy("home");
            File.Copy(Players, Players + ".backup");
            SaveArmy("away");
            database.InTransaction(static sql => sql.Run("INSERT INTO reports (time, text) VALUES (1, 'won')"));
            File.Copy(Players + "-wal", Players + ".killed");

            void SaveArmy(string army)
            {
                database.InTransaction(sql => sql.Run("INSERT OR REPLACE INTO facts VALUES ('army', @0)", army));
                database.Checkpoint();
            }
        }
        File.Move(Players + ".backup", Players, overwrite: true);
        File.Move(Players + ".killed", Players + "-wal");

        using var again = new Database(Players);
        Assert.Equal(("home", 0), again.InTransaction(static sql =>
            (sql.Value<string>("SELECT value FROM facts"), sql.Value<long>("SELECT COUNT(*) FROM reports"))));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_restored_database_ignores_the_log_of_another_world(bool shareBackup)
    {
        var backup = Players + ".backup";
        new Database(backup).Dispose();
        foreach (var world in (string[])["old", "new"])
        {
            if (shareBackup)
                File.Copy(backup, Players);
            using (var database = new Database(Players))
            {
                database.InTransaction(sql => sql.Run("INSERT INTO facts VALUES ('world', @0)", world));
                File.Copy(Players + "-wal", Players + ".killed", overwrite: true);
            }
            File.Move(Players, $"{Players}.{world}");
        }
        File.Move(Players + ".old", Players);
        File.Move(Players + ".killed", Players + "-wal");

        using var again = new Database(Players);
        Assert.Equal("old", again.InTransaction(static sql => sql.Value<string>("SELECT value FROM facts")));
    }

    [Fact]
    public async Task An_army_arrives_once_even_if_two_servers_share_a_database()
    {
        var clock = new TestClock { Time = DateTimeOffset.UtcNow };
        var options = new LoopbackOptions
        {
            ContentFolder = TestGame.Downloads, DatabaseFile = Players, Clock = clock, Stage = "mid",
        };
        await using var first = await LoopbackServer.StartAsync(options);
        await using var second = await LoopbackServer.StartAsync(options);
        using var client = await TestClient.SignIn(first);
        var arrival = first.Transactions.Run(static tx => tx.Marches.Send(tx.PlayerOf(1), MarchType.Scout,
            tx.Lords.Where("kingdom = 1 AND alliance = 0 AND castle = 7")[0].Place, Army.None).End);
        second.Transactions.Run(static _ => { });

        clock.Time = DateTimeOffset.FromUnixTimeSeconds(arrival);
        first.Transactions.Run(static _ => { });
        Assert.Equal(MarchPhase.Back, second.Transactions.Run(static tx => tx.Marches.Of(1).Single().Phase));
    }

    [Theory]
    [InlineData("GU", "ben", "Lord1")]
    [InlineData("GU", "not told by earlier versions", "Lord2")]
    [InlineData("pelmo", "not told by earlier versions", "Lord2")]
    public async Task The_owner_finds_his_lord_after_copying_the_players_file_to_another_computer(
        string kind, string owner, string ownersLord)
    {
        var clock = new TestClock();
        var options = new LoopbackOptions
        {
            ContentFolder = TestGame.Downloads, DatabaseFile = Players, Clock = clock, Owner = () => owner,
        };
        await using (var server = await LoopbackServer.StartAsync(options))
        {
            foreach (var device in (string[])["ben", "anna", "eve", "anna"])
            {
                clock.Time += TimeSpan.FromDays(1);
                using var client = new TestClient(server);
                await client.LogIn(device, device == "anna" ? kind : "GU");
                await client.Ok("IndexAction.run");
            }
        }
        owner = "new computer";
        await using var again = await LoopbackServer.StartAsync(options);
        foreach (var (device, lord) in new[] { ("new computer", ownersLord), ("a stranger", "Lord4"),
            ("ben", "Lord1") })
            Assert.Equal(lord, (string?)(await (await TestClient.SignIn(again, device)).Ok("IndexAction.run"))["name"]);
    }

    private Task<LoopbackServer> Start() =>
        LoopbackServer.StartAsync(new LoopbackOptions { ContentFolder = Content, DatabaseFile = Players });

    /// <summary>
    /// Creates the files that a killed server leaves behind: the players' database with its log, and an earlier backup.
    /// </summary>
    private async Task PlayUntilKilled()
    {
        foreach (var file in Directory.GetFiles(
            Path.Combine(TestGame.Downloads, ".."), "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(_folder, Path.GetRelativePath(Path.Combine(TestGame.Downloads, ".."), file));
            if (file.StartsWith(TestGame.Downloads, StringComparison.Ordinal)
                || copy.StartsWith(Path.Combine(_folder, "server"), StringComparison.Ordinal))
            {
                Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
                File.Copy(file, copy);
            }
        }
        await using (var server = await Start())
            await (await TestClient.SignIn(server, "anna")).Ok("ShopAction.buy", ("item_id", "SPD1"), ("item_num", 1));
        File.Copy(Players, Players + ".backup");
        string[] files = [Players, Players + "-wal", Players + "-shm"];
        await using (var server = await Start())
        {
            for (var lord = 0; lord < 5; lord++)
                await TestClient.SignIn(server, $"lord {lord}");
            foreach (var file in files)
                File.Copy(file, file + ".killed");
        }
        foreach (var file in files)
            File.Move(file + ".killed", file, overwrite: true);
    }

    private static void DamageFile(string file, string damage)
    {
        var bytes = File.ReadAllBytes(file);
        switch (damage)
        {
            case "folder":
                File.Delete(file);
                Directory.CreateDirectory(file);
                break;
            case "noise":
                new Random(1).NextBytes(bytes);
                File.WriteAllBytes(file, bytes);
                break;
            default:
                File.WriteAllBytes(file, damage == "cut" ? bytes[..(bytes.Length / 2)] : []);
                break;
        }
    }
}
