using System.IO.Compression;

namespace Movra.Engine.Assets;

/// <summary>The files of a zip archive in memory, read from any thread and found in any letter case.</summary>
public sealed class ZipSource : IAssetSource, IDisposable
{
    /// <summary>A longer file is refused: a small archive can claim to hold gigabytes.</summary>
    public const int MaxFileBytes = 256 << 20;

    private readonly ZipArchive _archive;
    private readonly Dictionary<string, ZipArchiveEntry> _entries = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Opens an archive; throws an <see cref="InvalidDataException"/> for anything else.</summary>
    public ZipSource(byte[] zip)
    {
        _archive = new ZipArchive(new MemoryStream(zip, writable: false));
        foreach (var entry in _archive.Entries)
            if (IsPlain(entry.FullName))
                _entries[entry.FullName] = entry;
    }

    /// <summary>Their paths, with extensions.</summary>
    public IReadOnlyCollection<string> Paths => _entries.Keys;

    public byte[]? Read(string file)
    {
        if (!_entries.TryGetValue(file, out var entry))
            return null;
        if (entry.Length > MaxFileBytes)
        {
            Log.Error($"{file} is left out: it unpacks to {entry.Length} bytes");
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
    /// Throws an <see cref="InvalidDataException"/> unless every file is as it was packed; reading alone doesn't tell.
    /// </summary>
    public void Check()
    {
        foreach (var (file, entry) in _entries)
            if (Read(file) is not { } bytes || Crc32.Of(bytes) != entry.Crc32)
                throw new InvalidDataException($"{file} is damaged");
    }

    public void Dispose()
    {
        lock (_archive)
            _archive.Dispose();
    }

    /// <summary>Folders, and names that lead out of the archive, are no files of it.</summary>
    private static bool IsPlain(string path) =>
        !path.EndsWith('/') && !path.Contains('\\') && !path.Contains(':')
        && !path.Split('/').Any(static step => step is "" or "." or "..");
}
