namespace Movra.Desktop;

/// <summary>
/// Prepares the folder that holds the player's identity and settings and the built-in game server's database.
/// </summary>
public static class DataFolder
{
    private const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;

    /// <summary>
    /// Creates the folder so that only its owner has access, and checks that it can be written to. Returns the reason
    /// why the folder can't be used, or null.
    /// </summary>
    /// <param name="folderLock">A lock that keeps other copies of the game out of the folder until it is
    /// disposed.</param>
    public static string? Prepare(string folder, out IDisposable? folderLock)
    {
        folderLock = null;
        if (File.Exists(folder))
            return $"{folder} is a file, not a folder";
        try
        {
            // Leaves the permissions of an existing folder alone, unless it is empty or the game has used it before.
            var isOurs = !Directory.Exists(folder) || File.Exists(Path.Combine(folder, "secrets.key"))
                || !Directory.EnumerateFileSystemEntries(folder).Any();
            Directory.CreateDirectory(folder);
            File.Create(Path.Combine(folder, "lock.new"), 1, FileOptions.DeleteOnClose).Dispose();
            if (isOurs && !OperatingSystem.IsWindows())
                File.SetUnixFileMode(folder, OwnerOnly);
            folderLock = TryLock(folder);
            return folderLock is null ? $"another copy is running already and uses the data folder {folder}" : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return $"it can't write to the data folder {folder}: {e.Message}";
        }
    }

    /// <summary>
    /// Locks the folder by opening a file in it, or returns null if another program has locked it. The system releases
    /// the lock when the program ends, even after a crash.
    /// </summary>
    private static FileStream? TryLock(string folder)
    {
        try
        {
            return new FileStream(
                Path.Combine(folder, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException)
        {
            return null;
        }
    }
}
