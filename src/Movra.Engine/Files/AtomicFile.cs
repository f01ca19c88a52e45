namespace Movra.Engine;

/// <summary>Writes files so that a kill at any moment leaves the former one or the new one, never a part.</summary>
public static class AtomicFile
{
    /// <param name="privately">Lets nobody but the user read the file.</param>
    public static void Write(string path, ReadOnlySpan<byte> bytes, bool privately = false)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        // One name a thread, so that two writers of one file don't meet and leftovers of a kill don't pile up.
        var beside = $"{path}.{Environment.CurrentManagedThreadId}.new";
        File.Delete(beside);
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (privately && !OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var stream = new FileStream(beside, options))
        {
            stream.Write(bytes);
            stream.Flush(flushToDisk: true);
        }
        File.Move(beside, path, overwrite: true);
    }
}
