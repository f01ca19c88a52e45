using Microsoft.Data.Sqlite;

namespace Movra.Server;

/// <summary>The server's database. It has only one connection, so transactions run one after another.</summary>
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

    /// <exception cref="InvalidDataException">The file can't be used. It hasn't been changed.</exception>
    public Database(string? file)
    {
        if (file != null && Path.GetDirectoryName(Path.GetFullPath(file)) is { } folder)
            _ = OperatingSystem.IsWindows()
                ? Directory.CreateDirectory(folder)
                : Directory.CreateDirectory(folder, OwnerOnly);
        if (file != null)
            DatabaseFiles.Prepare(file);
        var connectionSettings = new SqliteConnectionStringBuilder { DataSource = file ?? ":memory:", Pooling = false };
        _connection = new SqliteConnection(connectionSettings.ToString());
        try
        {
            _connection.Open();
            // Replaces SQLite's function "lower" and collation "NOCASE", which only know English letters.
            _connection.CreateFunction("lower", static (string text) => text.ToLowerInvariant(), isDeterministic: true);
            _connection.CreateCollation(
                "NOCASE", static (a, b) =>
                    string.CompareOrdinal(NameNormalizer.Normalize(a), NameNormalizer.Normalize(b)));
            using var command = _connection.CreateCommand();
            // Runs these statements separately from the schema, because the library ignores errors after a statement
            // that returns a result. With automatic checkpoints off, only Checkpoint writes the file, so that a log
            // belongs to exactly one state of the file.
            command.CommandText =
                "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA wal_autocheckpoint = 0";
            command.ExecuteNonQuery();
            // Writes the log of the last run to the file, and gives the file a new "user_version", which no backup has.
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

    /// <summary>Runs the work as one transaction. If it throws, nothing is saved.</summary>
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
    /// Rewrites the file of an earlier version once, because the file may still contain deleted identities in plain
    /// text.
    /// </summary>
    public void Vacuum()
    {
        lock (_lock)
        {
            if (ExecuteScalar("PRAGMA user_version") >= DatabaseFiles.MinCleanVersion)
                return;
            ExecuteScalar($"VACUUM; PRAGMA user_version = {DatabaseFiles.NewVersion}");
            Checkpoint();
        }
    }

    /// <summary>
    /// Writes the log's changes to the database file, because a player's backup only consists of that file. Later
    /// changes go to a log with a new "user_version". If a player restores a backup after a crash, this number shows
    /// that the log doesn't belong to it.
    /// </summary>
    public void Checkpoint()
    {
        lock (_lock)
        {
            var version = ExecuteScalar("PRAGMA user_version");
            // Keeps the "user_version" if another program is reading the file, so that the log couldn't be emptied, or
            // if the file still has to be rewritten.
            if (ExecuteScalar("PRAGMA wal_checkpoint(TRUNCATE)") != 0 || version < DatabaseFiles.MinCleanVersion)
                return;
            using var transaction = _connection.BeginTransaction();
            // Changes the "user_version" unless another server with the same database has done so meanwhile.
            if (ExecuteScalar("PRAGMA user_version") == version)
                ExecuteScalar($"PRAGMA application_id = {version}; PRAGMA user_version = {DatabaseFiles.NewVersion}");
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

    private long ExecuteScalar(string sql)
    {
        using var command = _connection.CreateCommand();
        command.CommandText = sql;
        return command.ExecuteScalar() as long? ?? 0;
    }
}
