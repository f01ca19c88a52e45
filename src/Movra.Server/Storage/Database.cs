using Microsoft.Data.Sqlite;

namespace Movra.Server;

/// <summary>Everything the server keeps. There is one connection, so one thing is done after another.</summary>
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
        CREATE TABLE IF NOT EXISTS displaced_sessions (token TEXT PRIMARY KEY, expires INTEGER NOT NULL);
        DROP TABLE IF EXISTS displaced;
        CREATE TABLE IF NOT EXISTS answers (id INTEGER PRIMARY KEY AUTOINCREMENT, player INTEGER NOT NULL, request TEXT NOT NULL, reply TEXT NOT NULL);
        CREATE INDEX IF NOT EXISTS answers_by_player ON answers (player, request);
        CREATE TABLE IF NOT EXISTS reports (id INTEGER PRIMARY KEY AUTOINCREMENT, time INTEGER NOT NULL, player INTEGER, text TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS facts (key TEXT PRIMARY KEY, value TEXT NOT NULL);
        """;

    private readonly Lock _lock = new();
    private readonly SqliteConnection _connection;
    private readonly Dictionary<string, SqliteCommand> _commands = [];

    /// <exception cref="InvalidDataException">The file can't be used; it is left as it is.</exception>
    public Database(string? file)
    {
        if (file != null && Path.GetDirectoryName(Path.GetFullPath(file)) is { } folder)
            _ = OperatingSystem.IsWindows()
                ? Directory.CreateDirectory(folder)
                : Directory.CreateDirectory(folder, OwnerOnly);
        if (file != null)
            DatabaseFiles.Prepare(file);
        var source = new SqliteConnectionStringBuilder { DataSource = file ?? ":memory:", Pooling = false };
        _connection = new SqliteConnection(source.ToString());
        try
        {
            _connection.Open();
            // The library's own know no letters but the English ones.
            _connection.CreateFunction("lower", static (string text) => text.ToLowerInvariant(), isDeterministic: true);
            _connection.CreateCollation(
                "NOCASE", static (a, b) =>
                    string.CompareOrdinal(NameNormalizer.Normalize(a), NameNormalizer.Normalize(b)));
            using var command = _connection.CreateCommand();
            // Apart from the tables: the library passes over the faults of what follows a statement that answers.
            // Only FoldLog writes the file, so that a log fits one state of it alone.
            command.CommandText =
                "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA wal_autocheckpoint = 0";
            command.ExecuteNonQuery();
            // What this start changes gives the file another number than that of earlier backups.
            Checkpoint();
            command.CommandText =
                $"BEGIN; {Schema} {string.Concat(Feature.All.Select(feature => feature.Schema))} COMMIT";
            command.ExecuteNonQuery();
        }
        catch
        {
            _connection.Dispose();
            throw;
        }
    }

    /// <summary>Runs the work as one transaction. If it throws, nothing of it stays.</summary>
    public T InTransaction<T>(Func<SqlSession, T> work)
    {
        lock (_lock)
        {
            using var transaction = _connection.BeginTransaction();
            var sql = new SqlSession(transaction, _commands);
            var result = work(sql);
            sql.Commit();
            return result;
        }
    }

    /// <summary>
    /// Earlier versions kept identities in the clear, and the room of what is deleted keeps its bytes: once, the file
    /// is written anew.
    /// </summary>
    public void Vacuum()
    {
        lock (_lock)
        {
            if (Ask("PRAGMA user_version") >= DatabaseFiles.Wiped)
                return;
            Ask($"VACUUM; PRAGMA user_version = {DatabaseFiles.NewNumber}");
            Checkpoint();
        }
    }

    /// <summary>
    /// Brings what is only in the log into the file, which is all that players copy. What comes then has another number,
    /// and names the file's: if the game is killed and a backup takes the file's place, its log doesn't follow that.
    /// </summary>
    public void Checkpoint()
    {
        lock (_lock)
        {
            var number = Ask("PRAGMA user_version");
            // While another program reads the file, its log goes on.
            if (Ask("PRAGMA wal_checkpoint(TRUNCATE)") != 0 || number < DatabaseFiles.Wiped)
                return;
            using var transaction = _connection.BeginTransaction();
            // Another server of the same players may have numbered it.
            if (Ask("PRAGMA user_version") == number)
                Ask($"PRAGMA application_id = {number}; PRAGMA user_version = {DatabaseFiles.NewNumber}");
            transaction.Commit();
        }
    }

    public void Dispose()
    {
        lock (_lock)
        {
            foreach (var command in _commands.Values)
                command.Dispose();
            _connection.Dispose();
        }
    }

    private long Ask(string sql)
    {
        using var command = _connection.CreateCommand();
        command.CommandText = sql;
        return command.ExecuteScalar() as long? ?? 0;
    }
}
