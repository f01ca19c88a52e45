using System.IO.Compression;
using System.Reflection;
using Movra.Packer.Steps;

namespace Movra.Packer.Art;

/// <summary>
/// Stores baked pictures by a hash of everything they are made from. Several packers may use the same folder at once.
/// If a picture can't be read from it or written to it, baking simply goes on without the cache.
/// </summary>
public sealed class BakeCache(string folder)
{
    private static readonly TimeSpan s_maxUnusedAge = TimeSpan.FromDays(30);

    private static readonly string s_bakerHash =
        typeof(BakeCache).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(a => a.Key == "Baker").Value!;

    /// <summary>The cache folder that all checkouts of this user share.</summary>
    public static string SharedFolder => Path.Combine(
        Environment.GetEnvironmentVariable("XDG_CACHE_HOME") is { Length: > 0 } caches
            ? caches
            : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".cache"),
        "movra", "baked");

    /// <summary>The cache of whole atlases, sounds and maps, in the same folder.</summary>
    public SharedSteps Steps => new(folder);

    /// <summary>Fills the pixels from the cache, or bakes them and adds them to the cache.</summary>
    public void Fill(Span<byte> pixels, Action<StepKey> inputs, Action bake)
    {
        using var key = new StepKey();
        inputs(key.Text(s_bakerHash));
        var file = Path.Combine(folder, key.Finish());
        if (TryRead(file, pixels))
            return;
        bake();
        Write(file, pixels);
    }

    public void ForgetUnused()
    {
        try
        {
            foreach (var file in new DirectoryInfo(folder).EnumerateFiles().Where(f => DateTime.UtcNow - f.LastWriteTimeUtc > s_maxUnusedAge))
                file.Delete();
        }
        catch (Exception e) when (IsFileFault(e))
        {
        }
    }

    private static bool TryRead(string file, Span<byte> pixels)
    {
        try
        {
            using (var kept = new ZLibStream(File.OpenRead(file), CompressionMode.Decompress))
                kept.ReadExactly(pixels);
            File.SetLastWriteTimeUtc(file, DateTime.UtcNow);
            return true;
        }
        catch (Exception e) when (IsFileFault(e))
        {
            return false;
        }
    }

    private void Write(string file, ReadOnlySpan<byte> pixels)
    {
        try
        {
            Directory.CreateDirectory(folder);
            var draft = Path.Combine(folder, Path.GetRandomFileName());
            using (var kept = new ZLibStream(File.Create(draft), CompressionLevel.Fastest))
                kept.Write(pixels);
            File.Move(draft, file, overwrite: true);
        }
        catch (Exception e) when (IsFileFault(e))
        {
        }
    }

    private static bool IsFileFault(Exception e) => e is IOException or UnauthorizedAccessException or InvalidDataException;
}
