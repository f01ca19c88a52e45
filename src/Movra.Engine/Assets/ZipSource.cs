using System.IO.Compression;

namespace Movra.Engine.Assets;

/// <summary>
/// The files of a zip archive in memory. Letter case in paths doesn't matter. The files can be read from any thread.
/// </summary>
public sealed class ZipSource : IAssetSource, IDisposable
{
    /// <summary>Maximum size of an unpacked file. Protects against small archives that unpack to gigabytes.</summary>
    public const int MaxFileBytes = 256 << 20;

    private readonly ZipArchive _archive;
    private readonly Dictionary<string, ZipArchiveEntry> _entries = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Opens a zip archive. Throws an <see cref="InvalidDataException"/> if the bytes are something else.
    /// </summary>
    public ZipSource(byte[] zip)
    {
        _archive = new ZipArchive(new MemoryStream(zip, writable: false));
        foreach (var entry in _archive.Entries)
            if (IsSafeFile(entry.FullName))
                _entries[entry.FullName] = entry;
    }

    /// <summary>The paths of all files, with extensions.</summary>
    public IReadOnlyCollection<string> Paths => _entries.Keys;

    public byte[]? Read(string file)
    {
        if (!_entries.TryGetValue(file, out var entry))
            return null;
        if (entry.Length > MaxFileBytes)
        {
            Log.Error($"{file} is too large: it unpacks to {entry.Length} bytes");
            return null;
        }
        lock (_archive)
        {
            try
            {
                var bytes = new byte[entry.Length];
                using var stream = entry.Open();
                stream.ReadExactly(bytes);
                return bytes;
            }
            catch (Exception e) when (e is InvalidDataException or IOException)
            {
                Log.Error($"{file} is damaged: {e.Message}");
                return null;
            }
            catch (ObjectDisposedException)
            {
                return null;
            }
        }
    }

    /// <summary>
    /// Verifies the checksums of all files and throws an <see cref="InvalidDataException"/> if one is damaged. <see
    /// cref="Read"/> doesn't verify them.
    /// </summary>
    public void VerifyChecksums()
    {
        foreach (var (file, entry) in _entries)
            if (Read(file) is not { } bytes || Crc32.Compute(bytes) != entry.Crc32)
                throw new InvalidDataException($"{file} is damaged");
    }

    public void Dispose()
    {
        lock (_archive)
            _archive.Dispose();
    }

    /// <summary>
    /// Whether a path names a file in the archive. False for folders and for paths that lead out of the archive.
    /// </summary>
    private static bool IsSafeFile(string path) =>
        !path.EndsWith('/') && !path.Contains('\\') && !path.Contains(':')
        && !path.Split('/').Any(static segment => segment is "" or "." or "..");
}
