/*
 * Runs a real server or its database on files in a temporary folder, breaks, copies or swaps those
 * files, and checks what the next start makes of them. The tests of damaged content and of updates
 * first call PlayUntilKilled, which leaves the folder as a killed server would, and then
 * StartServer, which opens that same folder. The other tests build the state they need, some of
 * them directly on Database without a server. What a test proves often depends on whether data
 * sits in the main database file or still in SQLite's "-wal" log, so the order of writing,
 * checkpointing, copying and closing matters.
 */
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

    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so each case gets its own
    /// folder and cases can't see each other's files.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("movra-damaged-").FullName;

    private string PlayersFile => Path.Combine(_folder, "data", "players.db");

    /// <summary>
    /// PlayUntilKilled keeps the relative paths of the files it copies, so this name has to equal
    /// the last part of TestGame.DownloadFolder.
    /// </summary>
    private string ContentCopy => Path.Combine(_folder, "download");

    /// <summary>
    /// Windows refuses to delete open files, so a test has to close its servers and databases
    /// before this runs. The raw connections turn pooling off because a pooled connection keeps its
    /// file open after it is disposed.
    /// </summary>
    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>
    /// Only moving the players' database away loses the player. A restored backup or a reinstalled
    /// content file has to bring back the purchase that PlayUntilKilled made.
    /// </summary>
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
        // Single makes the test fail if a pattern matches no file or several, so a case can't
        // damage the wrong one.
        var file = name == "players.db"
            ? PlayersFile
            : Directory.GetFiles(ContentCopy, name, SearchOption.AllDirectories).Single();
        // Has to be read before the damage, because writing these bytes back plays the part of
        // reinstalling the game.
        var intactContent = File.ReadAllBytes(file);
        DamageFile(file, damage);

        var exception = await Assert.ThrowsAnyAsync<Exception>(StartServer);
        Assert.True(LoopbackServer.IsEnvironmentError(exception));
        Assert.Contains(file, exception.Message);
        Assert.Contains(advice, exception.Message);

        // Directory.Move also moves plain files, so it serves the "folder" case and the others
        // alike. The remedies touch only the named file and don't clear away a log lying beside
        // the database, just as a player following the advice wouldn't.
        if (remedy == MoveAway)
            Directory.Move(file, file + ".away");
        else
            File.WriteAllBytes(file, remedy == RestoreBackup
                ? File.ReadAllBytes(PlayersFile + ".backup") : intactContent);
        await using var server = await StartServer();
        using var client = await TestClient.SignIn(server, "anna");
        // A new lord owns 10 of SPD1 and anna bought one more. The count is therefore 11 if her
        // data survived and 10 if signing in created her anew.
        Assert.Equal(isPlayerKept ? 11 : 10,
            (int)(await client.CallOk("IndexAction.run"))["bagView"]!["item_list"]!["SPD1"]!);
    }

    /// <summary>
    /// Creating the tables fails because the file already contains an index with the name of one of them. It would also
    /// fail on a full disk.
    /// </summary>
    [Fact]
    public async Task The_server_doesnt_start_if_its_tables_cannot_be_created()
    {
        // SQLite creates a missing file but not a missing folder.
        Directory.CreateDirectory(Path.GetDirectoryName(PlayersFile)!);
        using (var connection = new SqliteConnection($"Data Source={PlayersFile};Pooling=False"))
        {
            connection.Open();
            using var command = connection.CreateCommand();
            command.CommandText = "CREATE TABLE things (name TEXT); CREATE INDEX facts ON things (name)";
            command.ExecuteNonQuery();
        }
        // This test never copies the game's content, so it also relies on the database being
        // opened before missing content stops the start.
        Assert.Contains("already an index named facts",
            (await Assert.ThrowsAsync<SqliteException>(StartServer)).Message);
    }

    [Fact]
    public async Task A_running_server_keeps_its_tables_while_a_newer_version_is_installed()
    {
        await PlayUntilKilled();
        await using var server = await StartServer();
        using var client = await TestClient.SignIn(server, "anna");
        // The server has already started, so the calls below succeed only if they no longer need
        // this archive.
        File.Delete(Directory.GetFiles(ContentCopy, "script_*.zip", SearchOption.AllDirectories).Single());
        Assert.NotEmpty((JsonArray)(await client.CallOk("FeedAction.divineInfo"))["turntable"]!);
        await client.CallOk("FeedAction.divineLottery");
    }

    [Fact]
    public async Task Data_deleted_by_an_earlier_version_is_wiped_from_the_file()
    {
        await PlayUntilKilled();
        using (var connection = new SqliteConnection($"Data Source={PlayersFile};Pooling=False"))
        {
            connection.Open();
            using var command = connection.CreateCommand();
            // With secure_delete off, dropping the table leaves its bytes in free pages. Version 0
            // is what SQLite reports for a file whose version was never set. The checkpoint moves
            // everything from the log into the main file, the only one that the assertions read.
            command.CommandText = """
                PRAGMA secure_delete = OFF; CREATE TABLE earlier (uid TEXT); INSERT INTO earlier VALUES ('swordfish'); DROP TABLE earlier;
                PRAGMA user_version = 0; PRAGMA wal_checkpoint(TRUNCATE)
                """;
            command.ExecuteNonQuery();
        }
        // Proves that the word really is in the file beforehand; otherwise the last assertion
        // could pass without any wiping. Latin1 turns each byte into one character, so binary
        // content can be searched as text.
        Assert.Contains("swordfish", Encoding.Latin1.GetString(File.ReadAllBytes(PlayersFile)));
        await (await StartServer()).DisposeAsync();
        Assert.DoesNotContain("swordfish", Encoding.Latin1.GetString(File.ReadAllBytes(PlayersFile)));
    }

    [Fact]
    public async Task Wiping_an_earlier_versions_file_waits_for_a_running_transaction()
    {
        using var database = new Database(PlayersFile);
        using var command = new SqliteConnection($"Data Source={PlayersFile};Pooling=False").CreateCommand();
        command.Connection!.Open();
        // Set only after the Database has been opened, and through a separate connection, so that
        // Vacuum finds the version of an earlier file.
        command.CommandText = "PRAGMA user_version = 0";
        command.ExecuteNonQuery();
        command.Connection.Dispose();
        Task? vacuum = null;
        // Vacuum runs on another thread while this transaction is open. Waiting for it without a
        // time limit in here would deadlock, so the test only checks that it hasn't finished after
        // 200 ms and then still writes.
        database.InTransaction(sql =>
        {
            vacuum = Task.Run(database.Vacuum);
            Assert.False(vacuum.Wait(200));
            return sql.Run("INSERT INTO facts (key, value) VALUES ('a', 'b')");
        });
        // Vacuum can finish once the transaction has ended. Awaiting it also rethrows any
        // exception it met.
        await vacuum!;
    }

    [Fact]
    public async Task A_copy_of_the_players_file_is_a_complete_backup_even_while_they_play()
    {
        var clock = new TestClock { Time = DateTimeOffset.UtcNow };
        var options = new LoopbackOptions { ContentFolder = TestGame.DownloadFolder, DatabaseFile = PlayersFile,
            Clock = clock };
        await using (var server = await LoopbackServer.StartAsync(options))
        {
            using var player = await TestClient.SignIn(server, "anna");
            await player.CallOk("ShopAction.buy", ("item_id", "SPD1"), ("item_num", 1));
            // Only the main file is copied below, so the purchase must have left the log by then.
            // The later time and the call after it give the server the occasion to move it.
            clock.Time += TimeSpan.FromMinutes(5);
            await player.CallOk("IndexAction.run");
            File.Copy(PlayersFile, PlayersFile + ".backup");
        }
        await using var backupServer = await LoopbackServer.StartAsync(new LoopbackOptions
        {
            ContentFolder = TestGame.DownloadFolder, DatabaseFile = PlayersFile + ".backup", Clock = clock,
        });
        using var client = await TestClient.SignIn(backupServer, "anna");
        Assert.Equal(11, (int)(await client.CallOk("IndexAction.run"))["bagView"]!["item_list"]!["SPD1"]!);
    }

    [Fact]
    public void A_restored_backup_ignores_the_log_of_a_killed_server()
    {
        using (var database = new Database(PlayersFile))
        {
            SaveArmyState("home");
            File.Copy(PlayersFile, PlayersFile + ".backup");
            SaveArmyState("away");
            // Not followed by a checkpoint, so this report exists only in the log. If the log were
            // replayed onto the backup, the count below would be 1.
            database.InTransaction(static sql => sql.Run("INSERT INTO reports (time, text) VALUES (1, 'won')"));
            // Copied while the database is open, because SQLite normally empties and removes the
            // log when the last connection closes.
            File.Copy(PlayersFile + "-wal", PlayersFile + ".killed");

            void SaveArmyState(string state)
            {
                database.InTransaction(sql => sql.Run("INSERT OR REPLACE INTO facts VALUES ('army', @0)", state));
                database.Checkpoint();
            }
        }
        File.Move(PlayersFile + ".backup", PlayersFile, overwrite: true);
        // Without overwrite this throws if a log is still there, so the database above has to be
        // closed first.
        File.Move(PlayersFile + ".killed", PlayersFile + "-wal");

        using var restored = new Database(PlayersFile);
        Assert.Equal(("home", 0), restored.InTransaction(static sql =>
            (sql.Value<string>("SELECT value FROM facts"), sql.Value<long>("SELECT COUNT(*) FROM reports"))));
    }

    /// <summary>
    /// With true, both worlds grow from copies of one backup and differ only in what was written
    /// later, which makes their logs harder to tell apart. With false, each database is created
    /// separately.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_restored_database_ignores_the_log_of_another_world(bool haveSameBackup)
    {
        var backup = PlayersFile + ".backup";
        new Database(backup).Dispose();
        foreach (var world in (string[])["old", "new"])
        {
            if (haveSameBackup)
                File.Copy(backup, PlayersFile);
            using (var database = new Database(PlayersFile))
            {
                database.InTransaction(sql => sql.Run("INSERT INTO facts VALUES ('world', @0)", world));
                // The second pass overwrites the first, so the log that remains belongs to "new",
                // while the file put back below is "old".
                File.Copy(PlayersFile + "-wal", PlayersFile + ".killed", overwrite: true);
            }
            File.Move(PlayersFile, $"{PlayersFile}.{world}");
        }
        File.Move(PlayersFile + ".old", PlayersFile);
        File.Move(PlayersFile + ".killed", PlayersFile + "-wal");

        using var restored = new Database(PlayersFile);
        Assert.Equal("old", restored.InTransaction(static sql => sql.Value<string>("SELECT value FROM facts")));
    }

    [Fact]
    public async Task An_army_arrives_once_even_if_two_servers_share_a_database()
    {
        var clock = new TestClock { Time = DateTimeOffset.UtcNow };
        var options = new LoopbackOptions
        {
            ContentFolder = TestGame.DownloadFolder, DatabaseFile = PlayersFile, Clock = clock, Stage = "mid",
        };
        await using var first = await LoopbackServer.StartAsync(options);
        await using var second = await LoopbackServer.StartAsync(options);
        using var client = await TestClient.SignIn(first);
        var arrival = first.Transactions.Run(static tx => tx.Marches.Send(tx.GetPlayer(1), MarchType.Scout,
            tx.Lords.Where("kingdom = 1 AND alliance = 0 AND castle = 7")[0].Place, Army.None).End);
        // Lets the second server see the march while it is still under way, so anything it
        // remembers is outdated once the first has handled the arrival.
        second.Transactions.Run(static _ => { });

        // Both servers share this clock through their options, so the march becomes due for both
        // at once.
        clock.Time = DateTimeOffset.FromUnixTimeSeconds(arrival);
        first.Transactions.Run(static _ => { });
        Assert.Equal(MarchPhase.Back, second.Transactions.Run(static tx => tx.Marches.Of(1).Single().Phase));
    }

    /// <summary>
    /// The devices get lords in order: ben Lord1, anna Lord2, eve Lord3. If the stored owner
    /// matches no device, the expected lord is anna's, who played both last and most often,
    /// whichever kind of login she used.
    /// </summary>
    [Theory]
    [InlineData("GU", "ben", "Lord1")]
    [InlineData("GU", "not told by earlier versions", "Lord2")]
    [InlineData("pelmo", "not told by earlier versions", "Lord2")]
    public async Task The_owner_finds_his_lord_after_copying_the_players_file_to_another_computer(
        string loginKind, string owner, string ownersLord)
    {
        var clock = new TestClock();
        var options = new LoopbackOptions
        {
            ContentFolder = TestGame.DownloadFolder, DatabaseFile = PlayersFile, Clock = clock,
                GetOwnerIdentity = () => owner,
        };
        await using (var server = await LoopbackServer.StartAsync(options))
        {
            foreach (var device in (string[])["ben", "anna", "eve", "anna"])
            {
                clock.Time += TimeSpan.FromDays(1);
                using var client = new TestClient(server);
                await client.LogIn(device, device == "anna" ? loginKind : "GU");
                await client.CallOk("IndexAction.run");
            }
        }
        // GetOwnerIdentity captures this variable, so the same options now report another
        // computer.
        owner = "new computer";
        await using var newServer = await LoopbackServer.StartAsync(options);
        // The stranger gets Lord4 only if the new computer took over an existing lord. Had it
        // created one, the stranger would be Lord5.
        foreach (var (device, lordName) in new[] { ("new computer", ownersLord), ("a stranger", "Lord4"),
            ("ben", "Lord1") })
            Assert.Equal(lordName,
                (string?)(await (await TestClient.SignIn(newServer, device)).CallOk("IndexAction.run"))["name"]);
    }

    private Task<LoopbackServer> StartServer() =>
        LoopbackServer.StartAsync(new LoopbackOptions { ContentFolder = ContentCopy, DatabaseFile = PlayersFile });

    /// <summary>
    /// Prepares the test's folder: a copy of the game's content, the players' database with the log that a killed
    /// server leaves behind, and an earlier backup.
    /// </summary>
    private async Task PlayUntilKilled()
    {
        foreach (var file in Directory.GetFiles(
            Path.Combine(TestGame.DownloadFolder, ".."), "*", SearchOption.AllDirectories))
        {
            var copiedFile =
                Path.Combine(_folder, Path.GetRelativePath(Path.Combine(TestGame.DownloadFolder, ".."), file));
            // Besides the content, the server needs the "server" folder next to it, so the copy
            // keeps both side by side.
            if (file.StartsWith(TestGame.DownloadFolder, StringComparison.Ordinal)
                || copiedFile.StartsWith(Path.Combine(_folder, "server"), StringComparison.Ordinal))
            {
                Directory.CreateDirectory(Path.GetDirectoryName(copiedFile)!);
                // Throws if the copy exists, so a test can call this method only once.
                File.Copy(file, copiedFile);
            }
        }
        await using (var server = await StartServer())
            await (await TestClient.SignIn(server, "anna"))
                .CallOk("ShopAction.buy", ("item_id", "SPD1"), ("item_num", 1));
        // The first server has been closed, so the main file alone holds anna's purchase.
        File.Copy(PlayersFile, PlayersFile + ".backup");
        string[] files = [PlayersFile, PlayersFile + "-wal", PlayersFile + "-shm"];
        await using (var server = await StartServer())
        {
            for (var lord = 0; lord < 5; lord++)
                await TestClient.SignIn(server, $"lord {lord}");
            // Taken while the server is running, with the new lords' sign-ins possibly still in
            // the log. Closing the server would tidy that up, so the copies replace its files only
            // afterwards.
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
                // The fixed seed gives the same noise in every run, and the file keeps its length.
                new Random(1).NextBytes(bytes);
                File.WriteAllBytes(file, bytes);
                break;
            default:
                // "cut" keeps the first half, for example 2048 of 4096 bytes, so the start of the
                // file still looks intact. Any other word, such as "empty", leaves zero bytes.
                File.WriteAllBytes(file, damage == "cut" ? bytes[..(bytes.Length / 2)] : []);
                break;
        }
    }
}
