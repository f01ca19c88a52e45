namespace Movra.Desktop;

/// <summary>Where the player's identity, settings and the loopback server's players are kept.</summary>
public static class DataFolder
{
    private const UnixFileMode Owner = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;

    /// <summary>
    /// Makes the folder, for its owner alone, and tries to write there; tells why it can't be used, or null.
    /// </summary>
    /// <param name="hold">While it is open, no other copy of the game can use the folder.</param>
    public static string? Prepare(string folder, out IDisposable? hold)
    {
        hold = null;
        if (File.Exists(folder))
            return $"{folder} is a file, not a folder";
        try
        {
            // A folder that holds other things keeps its rights.
            var isOurs = !Directory.Exists(folder) || File.Exists(Path.Combine(folder, "secrets.key"))
                || !Directory.EnumerateFileSystemEntries(folder).Any();
            Directory.CreateDirectory(folder);
            File.Create(Path.Combine(folder, "lock.new"), 1, FileOptions.DeleteOnClose).Dispose();
            if (isOurs && !OperatingSystem.IsWindows())
                File.SetUnixFileMode(folder, Owner);
            hold = TryHold(folder);
            return hold is null ? $"it is running already, with the data folder {folder}" : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return $"the data folder {folder} can't be written: {e.Message}";
        }
    }

    /// <summary>The system lets go of the file when the program ends, however it does.</summary>
    private static FileStream? TryHold(string folder)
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
