using System.Buffers.Binary;
using Microsoft.Data.Sqlite;

namespace Movra.Server;

/// <summary>
/// The database file, and the log and index that SQLite keeps beside it. Players only know the database file: when they
/// move it away or replace it with a backup, the other two stay behind.
/// </summary>
internal static class DatabaseFiles
{
    /// <summary>
    /// The lowest "user_version" of a file that contains no remains of deleted secrets. Files with a lower one have to
    /// be rewritten.
    /// </summary>
    public const int MinCleanVersion = 1;

    /// <summary>
    /// A random "user_version". Counting would repeat earlier numbers after a backup has been restored.
    /// </summary>
    public static int NewVersion => Random.Shared.Next(MinCleanVersion + 1, int.MaxValue);

    private static readonly string[] s_companionSuffixes = ["-wal", "-shm"];

    /// <summary>
    /// Makes sure that the file is an intact database that can be written; creates it if it is missing.
    /// </summary>
    /// <exception cref="InvalidDataException">The file can't be used. The message says why and what to do; nothing was
    /// changed.</exception>
    public static void Prepare(string file)
    {
        if (Directory.Exists(file))
            throw new InvalidDataException($"{file} is a folder; move it away to start with a new database");
        if (!File.Exists(file))
        {
            RenameCompanions(file);
            Create(file);
            return;
        }
        CheckWritable(file);
        if (FindDamage(file) is not { } damage)
            return;
        // Puts the log aside if the file is intact without it. The file is probably a backup then, and applying the log
        // of another state would damage it.
        if (File.Exists(file + "-wal") && FindDamage(file, withoutLog: true) is null)
            RenameCompanions(file);
        else
            throw new InvalidDataException(
                $"{file} is damaged ({damage.ReplaceLineEndings(" ")}); put back a backup, or move it away to start with a new database");
    }

    /// <summary>
    /// Creates an empty database under another name, then renames it. If a crash or a full disk interrupted its
    /// creation in place, it would look like a damaged database.
    /// </summary>
    private static void Create(string file)
    {
        var newFile = file + ".new";
        File.Delete(newFile);
        File.Delete(newFile + "-journal");
        using (var connection = Open(newFile, SqliteOpenMode.ReadWriteCreate))
        {
            using var command = connection.CreateCommand();
            command.CommandText = $"PRAGMA journal_mode = WAL; PRAGMA user_version = {NewVersion}";
            command.ExecuteNonQuery();
        }
        // Gives only the owner access. SQLite gives the log the same permissions.
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(newFile, UnixFileMode.UserRead | UnixFileMode.UserWrite);
        File.Move(newFile, file);
    }

    /// <summary>
    /// Renames the log and the index. They aren't deleted, because they may contain the latest changes.
    /// </summary>
    private static void RenameCompanions(string file)
    {
        foreach (var companion in s_companionSuffixes.Select(suffix => file + suffix).Where(File.Exists))
            File.Move(companion, $"{companion}.{DateTime.UtcNow:yyyyMMdd-HHmmss}.old", overwrite: true);
    }

    private static void CheckWritable(string file)
    {
        foreach (var path in s_companionSuffixes.Select(suffix => file + suffix).Prepend(file).Where(File.Exists))
        {
            try
            {
                new FileStream(path, FileMode.Open, FileAccess.Write, FileShare.ReadWrite).Dispose();
            }
            catch (Exception e) when (e is UnauthorizedAccessException or IOException)
            {
                throw new InvalidDataException(
                    $"{path} can't be written; make yourself its owner and allow writing, or start the game as its owner");
            }
        }
    }

    /// <summary>Returns what is wrong with a database; null if it is intact.</summary>
    private static string? FindDamage(string file, bool withoutLog = false)
    {
        // SQLite would treat an empty file as a new database, and all players would be lost without a message.
        if (new FileInfo(file).Length == 0)
            return "it is empty";
        try
        {
            // If there is a log, a connection that can write would apply it to the file. If there is none, a read-only
            // connection would leave a new log behind.
            var mode = File.Exists(file + "-wal") ? SqliteOpenMode.ReadOnly : SqliteOpenMode.ReadWrite;
            using var connection = Open(withoutLog ? $"{new Uri(Path.GetFullPath(file))}?immutable=1" : file, mode);
            using var command = connection.CreateCommand();
            command.CommandText = "PRAGMA quick_check(1)";
            if ((string?)command.ExecuteScalar() is not "ok")
                return "its pages are inconsistent";
            if (withoutLog)
                return null;
            command.CommandText = "SELECT user_version, application_id FROM pragma_user_version, pragma_application_id";
            using var versions = command.ExecuteReader();
            versions.Read();
            var (version, previousVersion) = (versions.GetInt32(0), versions.GetInt32(1));
            return ReadVersion(file) is var fileVersion && (fileVersion == version || fileVersion == previousVersion)
                ? null
                : "its log belongs to another state of the file";
        }
        // Accepts a database with a journal that a crash has left. Only a writing connection can roll back the journal,
        // so the database can't be checked here.
        catch (SqliteException e) when (e.SqliteErrorCode == SQLitePCL.raw.SQLITE_READONLY)
        {
            return null;
        }
        catch (SqliteException e)
        {
            return e.Message;
        }
    }

    /// <summary>Returns the "user_version" in the file itself, without the changes in its log.</summary>
    private static int ReadVersion(string file)
    {
        using var header = File.OpenHandle(file, share: FileShare.ReadWrite);
        var bytes = new byte[4];
        RandomAccess.Read(header, bytes, fileOffset: 60);
        return BinaryPrimitives.ReadInt32BigEndian(bytes);
    }

    private static SqliteConnection Open(string file, SqliteOpenMode mode)
    {
        var connection = new SqliteConnection(
            new SqliteConnectionStringBuilder { DataSource = file, Pooling = false, Mode = mode }.ToString());
        connection.Open();
        return connection;
    }
}
