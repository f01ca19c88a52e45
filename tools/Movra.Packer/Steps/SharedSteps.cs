using System.IO.Compression;

namespace Movra.Packer.Steps;

/// <summary>
/// A cache of the results of slow steps, which all checkouts of a user share. If a result can't be read or written,
/// packing simply goes on without the cache.
/// </summary>
public sealed class SharedSteps(string folder)
{
    public bool TryRestore(string key, StepOutput output)
    {
        try
        {
            using var kept = ZipFile.OpenRead(FileOf(key));
            var files = kept.Entries.Select(entry => (entry.FullName, Bytes: BytesOf(entry))).ToList();
            foreach (var (name, bytes) in files)
                output.Write(name, bytes);
            return true;
        }
        catch (Exception e) when (IsFileFault(e))
        {
            return false;
        }
    }

    /// <param name="files">The name that the step gave to each file, and the file's path on disk.</param>
    public void Save(string key, IEnumerable<(string Name, string Path)> files)
    {
        try
        {
            var draft = Path.Combine(Directory.CreateDirectory(folder).FullName, Path.GetRandomFileName());
            using (var kept = ZipFile.Open(draft, ZipArchiveMode.Create))
                foreach (var (name, path) in files)
                    kept.CreateEntryFromFile(path, name, CompressionLevel.NoCompression);
            File.Move(draft, FileOf(key), overwrite: true);
        }
        catch (Exception e) when (IsFileFault(e))
        {
        }
    }

    private static bool IsFileFault(Exception e) =>
        e is IOException or UnauthorizedAccessException or InvalidDataException;

    private static byte[] BytesOf(ZipArchiveEntry entry)
    {
        var bytes = new byte[entry.Length];
        using var stream = entry.Open();
        stream.ReadExactly(bytes);
        return bytes;
    }

    private string FileOf(string key) => Path.Combine(folder, key + ".zip");
}
