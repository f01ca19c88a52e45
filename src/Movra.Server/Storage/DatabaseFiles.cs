using System.Buffers.Binary;
using Microsoft.Data.Sqlite;

namespace Movra.Server;

/// <summary>
/// The players' file and the log and index that SQLite keeps beside it. Players only know the first: they move it away
/// or put a backup in its place, and the others stay behind.
/// </summary>
internal static class DatabaseFiles
{
    /// <summary>
    /// The lowest number of a file in which nothing secret was ever deleted, or which was written anew since.
    /// </summary>
    public const int Wiped = 1;

    /// <summary>Never the same again, though a backup is played on from.</summary>
    public static int NewNumber => Random.Shared.Next(Wiped + 1, int.MaxValue);

    private static readonly string[] s_companions = ["-wal", "-shm"];

    /// <summary>Sees to it that there is a sound database which can be written.</summary>
    /// <exception cref="InvalidDataException">It can't be used. The message says why and what to do; nothing was
    /// changed.</exception>
    public static void Prepare(string file)
    {
        if (Directory.Exists(file))
            throw new InvalidDataException($"{file} is a folder; move it away to begin anew");
        if (!File.Exists(file))
        {
            SetCompanionsAside(file);
            Create(file);
            return;
        }
        CheckWritable(file);
        if (FaultOf(file) is not { } fault)
            return;
        // The log of another state of the players, laid over a backup, spoils it.
        if (File.Exists(file + "-wal") && FaultOf(file, withoutLog: true) is null)
            SetCompanionsAside(file);
        else
            throw new InvalidDataException(
                $"{file} is damaged ({fault.ReplaceLineEndings(" ")}); put back a backup, or move it away to begin anew");
    }

    /// <summary>
    /// Makes an empty database whole: one that a kill or a full disk cut short would pass for a damaged one.
    /// </summary>
    private static void Create(string file)
    {
        var beside = file + ".new";
        File.Delete(beside);
        File.Delete(beside + "-journal");
        using (var connection = Open(beside, SqliteOpenMode.ReadWriteCreate))
        {
            using var command = connection.CreateCommand();
            command.CommandText = $"PRAGMA journal_mode = WAL; PRAGMA user_version = {NewNumber}";
            command.ExecuteNonQuery();
        }
        // SQLite gives the log the rights of its database.
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(beside, UnixFileMode.UserRead | UnixFileMode.UserWrite);
        File.Move(beside, file);
    }

    /// <summary>They may hold what the players did last, so they are kept.</summary>
    private static void SetCompanionsAside(string file)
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
                    $"{part} can't be written; make it yours and writable, or start the game as its owner");
            }
        }
    }

    /// <summary>What is wrong with a database; null for a sound one.</summary>
    private static string? FaultOf(string file, bool withoutLog = false)
    {
        // An empty file would pass for a new database, and every player would begin anew without a word.
        if (new FileInfo(file).Length == 0)
            return "it is empty";
        try
        {
            // A writer would fold a log that is there into the file; a reader would leave a new one behind.
            var mode = File.Exists(file + "-wal") ? SqliteOpenMode.ReadOnly : SqliteOpenMode.ReadWrite;
            using var reader = Open(withoutLog ? $"{new Uri(Path.GetFullPath(file))}?immutable=1" : file, mode);
            using var command = reader.CreateCommand();
            command.CommandText = "PRAGMA quick_check(1)";
            if ((string?)command.ExecuteScalar() is not "ok")
                return "its pages don't fit together";
            if (withoutLog)
                return null;
            command.CommandText = "SELECT user_version, application_id FROM pragma_user_version, pragma_application_id";
            using var log = command.ExecuteReader();
            log.Read();
            var (number, follows) = (log.GetInt32(0), log.GetInt32(1));
            return NumberOf(file) is var own && (own == number || own == follows) ? null : "its log follows another state";
        }
        // A journal that a kill left behind can't be rolled back by a reader; the writer sees to it.
        catch (SqliteException e) when (e.SqliteErrorCode == SQLitePCL.raw.SQLITE_READONLY)
        {
            return null;
        }
        catch (SqliteException e)
        {
            return e.Message;
        }
    }

    /// <summary>The file's own number, whatever its log says.</summary>
    private static int NumberOf(string file)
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
