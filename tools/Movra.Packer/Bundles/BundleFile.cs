using System.IO.Compression;
using System.Security.Cryptography;

namespace Movra.Packer.Bundles;

/// <summary>
/// A bundle that clients download. Its file name contains a hash of the content, so that a changed bundle gets a new
/// name and no cache serves the old version.
/// </summary>
public sealed record BundleFile(string Name, string File, string Hash, byte[] Bytes, IReadOnlyList<string> Keys)
{
    private static readonly DateTimeOffset s_entryTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>Packs files into a bundle. The same content always gives the same bytes.</summary>
    public static BundleFile Pack(string name, string extension, IEnumerable<(string Entry, string File)> files)
    {
        using var memory = new MemoryStream();
        var keys = new List<string>();
        using (var zip = new ZipArchive(memory, ZipArchiveMode.Create, leaveOpen: true))
            foreach (var (entryName, file) in files.OrderBy(f => f.Entry, StringComparer.Ordinal))
            {
                var entry = zip.CreateEntry(entryName);
                entry.LastWriteTime = s_entryTime;
                using var stream = entry.Open();
                stream.Write(System.IO.File.ReadAllBytes(file));
                keys.Add(Path.GetFileNameWithoutExtension(entryName));
            }

        var bytes = memory.ToArray();
        var hash = Convert.ToHexStringLower(SHA256.HashData(bytes).AsSpan(0, 16));
        return new BundleFile(name, $"{name}_{hash[..8]}{extension}", hash, bytes, [.. keys.Distinct()]);
    }
}
