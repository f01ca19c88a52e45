using Microsoft.Data.Sqlite;

namespace Movra.Server;

/// <summary>Everything the server keeps. <see cref="Turns"/> sees to it that one transaction runs after another.</summary>
internal sealed class Database : IDisposable
{
    private const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;

    private const string Schema = """
        CREATE TABLE IF NOT EXISTS players (id INTEGER PRIMARY KEY AUTOINCREMENT, data TEXT NOT NULL, own TEXT NOT NULL, avatar BLOB);
        CREATE TABLE IF NOT EXISTS identities (uid TEXT PRIMARY KEY, kind TEXT NOT NULL, player INTEGER NOT NULL, password TEXT, name TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS platform_accounts (username TEXT PRIMARY KEY, user_id TEXT NOT NULL UNIQUE, password TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS security_codes (username TEXT PRIMARY KEY, code TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS orders (id TEXT PRIMARY KEY, player INTEGER NOT NULL, pack TEXT NOT NULL, time INTEGER NOT NULL);
        CREATE TABLE IF NOT EXISTS sessions (token TEXT PRIMARY KEY, player INTEGER NOT NULL UNIQUE, ticket TEXT NOT NULL, expires INTEGER NOT NULL);
        CREATE TABLE IF NOT EXISTS displaced (player INTEGER PRIMARY KEY, token TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS answers (id INTEGER PRIMARY KEY AUTOINCREMENT, player INTEGER NOT NULL, request TEXT NOT NULL, reply TEXT NOT NULL);
        CREATE INDEX IF NOT EXISTS answers_by_player ON answers (player, request);
        CREATE TABLE IF NOT EXISTS reports (id INTEGER PRIMARY KEY AUTOINCREMENT, time INTEGER NOT NULL, player INTEGER, text TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS facts (key TEXT PRIMARY KEY, value TEXT NOT NULL);
        """;

    private readonly SqliteConnection _connection;
    private readonly Dictionary<string, SqliteCommand> _commands = [];

    /// <exception cref="InvalidDataException">The file is no sound database; it is left as it is.</exception>
    public Database(string? file)
    {
        if (file != null && Path.GetDirectoryName(Path.GetFullPath(file)) is { } folder)
            _ = OperatingSystem.IsWindows() ? Directory.CreateDirectory(folder) : Directory.CreateDirectory(folder, OwnerOnly);
        var source = new SqliteConnectionStringBuilder { DataSource = file ?? ":memory:", Pooling = false };
        _connection = new SqliteConnection(source.ToString());
        try
        {
            if (File.Exists(file))
                CheckSound(file);
            else if (file != null)
                Found(file);
            _connection.Open();
            using var command = _connection.CreateCommand();
            command.CommandText = $"""
                PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;
                BEGIN; {Schema} {string.Concat(Feature.All.Select(feature => feature.Schema))} COMMIT;
                """;
            command.ExecuteNonQuery();
        }
        catch
        {
            _connection.Dispose();
            throw;
        }
    }

    /// <summary>Runs the work as one transaction. If it throws, nothing of it stays.</summary>
    public T InTransaction<T>(Func<Rows, T> work)
    {
        using var transaction = _connection.BeginTransaction();
        var rows = new Rows(transaction, _commands);
        var result = work(rows);
        rows.Commit();
        return result;
    }

    public void Dispose()
    {
        foreach (var command in _commands.Values)
            command.Dispose();
        _connection.Dispose();
    }

    /// <summary>Makes an empty database whole: one that a kill or a full disk cut short would pass for a damaged one.</summary>
    private static void Found(string file)
    {
        var beside = file + ".new";
        File.Delete(beside);
        File.Delete(beside + "-journal");
        using (var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = beside, Pooling = false }.ToString()))
        {
            connection.Open();
            using var command = connection.CreateCommand();
            command.CommandText = "PRAGMA journal_mode = WAL";
            command.ExecuteNonQuery();
        }
        File.Move(beside, file);
    }

    private static void CheckSound(string file)
    {
        string? fault;
        try
        {
            // A writer would fold a log that is there into the file; a reader would leave a new one behind.
            var mode = File.Exists(file + "-wal") ? SqliteOpenMode.ReadOnly : SqliteOpenMode.ReadWrite;
            var source = new SqliteConnectionStringBuilder { DataSource = file, Pooling = false, Mode = mode };
            using var reader = new SqliteConnection(source.ToString());
            reader.Open();
            using var command = reader.CreateCommand();
            command.CommandText = "PRAGMA quick_check(1)";
            // An empty file would pass for a new database, and every player would begin anew without a word.
            fault = new FileInfo(file).Length == 0 ? "it is empty" : (string?)command.ExecuteScalar();
        }
        // A journal that a kill left behind can't be rolled back by a reader; the writer sees to it.
        catch (SqliteException e) when (e.SqliteErrorCode == SQLitePCL.raw.SQLITE_READONLY)
        {
            return;
        }
        catch (SqliteException e)
        {
            fault = e.Message;
        }
        if (fault != "ok")
            throw new InvalidDataException(
                $"{file} is damaged ({fault?.ReplaceLineEndings(" ")}); put back a backup, or move it away to begin anew");
    }
}
