using System.IO.Compression;

namespace Movra.Packer.Steps;

/// <summary>
/// A cache for the results of slow packing steps, which all checkouts of a user share. If the cache can't be read or
/// written, packing goes on without it.
/// </summary>
public sealed class SharedStepCache(string folder)
{
    public bool TryRestore(string key, StepOutput output)
    {
        try
        {
            using var archive = ZipFile.OpenRead(FileOf(key));
            var files = archive.Entries.Select(entry => (entry.FullName, Bytes: BytesOf(entry))).ToList();
            foreach (var (name, bytes) in files)
                output.Write(name, bytes);
            return true;
        }
        catch (Exception e) when (IsFileError(e))
        {
            return false;
        }
    }

    /// <param name="files">The name that the step gave to each file, and the file's path on disk.</param>
    public void Save(string key, IEnumerable<(string Name, string Path)> files)
    {
        try
        {
            var temporaryFile = Path.Combine(Directory.CreateDirectory(folder).FullName, Path.GetRandomFileName());
            using (var archive = ZipFile.Open(temporaryFile, ZipArchiveMode.Create))
                foreach (var (name, path) in files)
                    archive.CreateEntryFromFile(path, name, CompressionLevel.NoCompression);
            File.Move(temporaryFile, FileOf(key), overwrite: true);
        }
        catch (Exception e) when (IsFileError(e))
        {
        }
    }

    private static bool IsFileError(Exception e) =>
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
