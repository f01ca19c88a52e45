namespace Movra.Engine;

/// <summary>
/// Replaces files in one step. If the program is killed, either the old or the new file remains, never a part of it.
/// </summary>
public static class AtomicFile
{
    /// <param name="isPrivate">Whether only the user can read the file.</param>
    public static void Write(string path, ReadOnlySpan<byte> bytes, bool isPrivate = false)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        // Each thread has its own temporary name, so that two threads can write the same file. The names are reused, so
        // that killed programs don't leave more and more files.
        var temporaryPath = $"{path}.{Environment.CurrentManagedThreadId}.new";
        File.Delete(temporaryPath);
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (isPrivate && !OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var stream = new FileStream(temporaryPath, options))
        {
            stream.Write(bytes);
            stream.Flush(flushToDisk: true);
        }
        File.Move(temporaryPath, path, overwrite: true);
    }
}
