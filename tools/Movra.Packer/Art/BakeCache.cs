using System.IO.Compression;
using System.Reflection;
using Movra.Packer.Steps;

namespace Movra.Packer.Art;

/// <summary>
/// Caches baked pictures, which take long to calculate. The key of a picture is a hash of everything it is made from.
/// Several packers may use the same folder at once. If the cache can't be read or written, pictures are baked without
/// it.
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

    /// <summary>
    /// The cache for the results of slow packing steps, such as whole atlases, sounds and maps. It uses the same
    /// folder.
    /// </summary>
    public SharedStepCache StepCache => new(folder);

    /// <summary>Fills the pixels from the cache, or bakes them and adds them to the cache.</summary>
    public void Fill(Span<byte> pixels, Action<StepKey> addInputs, Action bake)
    {
        using var key = new StepKey();
        addInputs(key.AddText(s_bakerHash));
        var file = Path.Combine(folder, key.GetHash());
        if (TryRead(file, pixels))
            return;
        bake();
        Write(file, pixels);
    }

    public void DeleteUnused()
    {
        try
        {
            foreach (var file in new DirectoryInfo(folder).EnumerateFiles().Where(f => DateTime.UtcNow - f.LastWriteTimeUtc > s_maxUnusedAge))
                file.Delete();
        }
        catch (Exception e) when (IsFileError(e))
        {
        }
    }

    private static bool TryRead(string file, Span<byte> pixels)
    {
        try
        {
            using (var stream = new ZLibStream(File.OpenRead(file), CompressionMode.Decompress))
                stream.ReadExactly(pixels);
            File.SetLastWriteTimeUtc(file, DateTime.UtcNow);
            return true;
        }
        catch (Exception e) when (IsFileError(e))
        {
            return false;
        }
    }

    private void Write(string file, ReadOnlySpan<byte> pixels)
    {
        try
        {
            Directory.CreateDirectory(folder);
            var temporaryFile = Path.Combine(folder, Path.GetRandomFileName());
            using (var stream = new ZLibStream(File.Create(temporaryFile), CompressionLevel.Fastest))
                stream.Write(pixels);
            File.Move(temporaryFile, file, overwrite: true);
        }
        catch (Exception e) when (IsFileError(e))
        {
        }
    }

    private static bool IsFileError(Exception e) => e is IOException or UnauthorizedAccessException or InvalidDataException;
}
