namespace Movra.Desktop;

/// <summary>Where the player's identity, settings and the loopback server's players are kept.</summary>
public static class DataFolder
{
    private const UnixFileMode Owner = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;

    /// <summary>Makes the folder, for its owner alone, and tries to write there; tells why it can't be used, or null.</summary>
    public static string? Prepare(string folder)
    {
        if (File.Exists(folder))
            return $"{folder} is a file, not a folder";
        try
        {
            // A folder that holds other things keeps its rights.
            var isOurs = !Directory.Exists(folder) || File.Exists(Path.Combine(folder, "secrets.key"));
            Directory.CreateDirectory(folder);
            File.Create(Path.Combine(folder, Path.GetRandomFileName()), 1, FileOptions.DeleteOnClose).Dispose();
            if (isOurs && !OperatingSystem.IsWindows())
                File.SetUnixFileMode(folder, Owner);
            return null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return $"the data folder {folder} can't be written: {e.Message}";
        }
    }
}
