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
    /// The lowest "user_version" of a file without remains of deleted secrets. Files with a lower one have to be
    /// rewritten.
    /// </summary>
    public const int MinCleanNumber = 1;

    /// <summary>
    /// Returns a random "user_version", which doesn't repeat even if the game continues from a backup.
    /// </summary>
    public static int NewNumber => Random.Shared.Next(MinCleanNumber + 1, int.MaxValue);

    private static readonly string[] s_companions = ["-wal", "-shm"];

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
        if (FindFault(file) is not { } fault)
            return;
        // The file may be a backup, and the log beside it may belong to another state. Applying the log would damage
        // the file.
        if (File.Exists(file + "-wal") && FindFault(file, withoutLog: true) is null)
            RenameCompanions(file);
        else
            throw new InvalidDataException(
                $"{file} is damaged ({fault.ReplaceLineEndings(" ")}); put back a backup, or move it away to start with a new database");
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
            command.CommandText = $"PRAGMA journal_mode = WAL; PRAGMA user_version = {NewNumber}";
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
        foreach (var companion in s_companions.Select(end => file + end).Where(File.Exists))
            File.Move(companion, $"{companion}.{DateTime.UtcNow:yyyyMMdd-HHmmss}.old", overwrite: true);
    }

    private static void CheckWritable(string file)
    {
        foreach (var part in s_companions.Select(end => file + end).Prepend(file).Where(File.Exists))
        {
            try
            {
                new FileStream(part, FileMode.Open, FileAccess.Write, FileShare.ReadWrite).Dispose();
            }
            catch (Exception e) when (e is UnauthorizedAccessException or IOException)
            {
                throw new InvalidDataException(
                    $"{part} can't be written; make yourself its owner and allow writing, or start the game as its owner");
            }
        }
    }

    /// <summary>Returns what is wrong with a database; null if it is intact.</summary>
    private static string? FindFault(string file, bool withoutLog = false)
    {
        // SQLite would treat an empty file as a new database, and all players would be lost without a message.
        if (new FileInfo(file).Length == 0)
            return "it is empty";
        try
        {
            // If there is a log, a connection that can write would apply it to the file. If there is none, a read-only
            // connection would leave a new log behind.
            var mode = File.Exists(file + "-wal") ? SqliteOpenMode.ReadOnly : SqliteOpenMode.ReadWrite;
            using var reader = Open(withoutLog ? $"{new Uri(Path.GetFullPath(file))}?immutable=1" : file, mode);
            using var command = reader.CreateCommand();
            command.CommandText = "PRAGMA quick_check(1)";
            if ((string?)command.ExecuteScalar() is not "ok")
                return "its pages are inconsistent";
            if (withoutLog)
                return null;
            command.CommandText = "SELECT user_version, application_id FROM pragma_user_version, pragma_application_id";
            using var log = command.ExecuteReader();
            log.Read();
            var (number, previousNumber) = (log.GetInt32(0), log.GetInt32(1));
            return ReadVersion(file) is var fileNumber && (fileNumber == number || fileNumber == previousNumber)
                ? null
                : "its log belongs to another state of the file";
        }
        // Only a writing connection can roll back the journal that a crash has left. Such a database isn't damaged.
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
        var number = new byte[4];
        RandomAccess.Read(header, number, fileOffset: 60);
        return BinaryPrimitives.ReadInt32BigEndian(number);
    }

    private static SqliteConnection Open(string file, SqliteOpenMode mode)
    {
        var connection = new SqliteConnection(
            new SqliteConnectionStringBuilder { DataSource = file, Pooling = false, Mode = mode }.ToString());
        connection.Open();
        return connection;
    }
}
