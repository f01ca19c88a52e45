using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Movra.Engine.Web;

/// <summary>
/// Stores replies on disk by URL and version. The name of each file is a hash, so that no URL can choose a path. All
/// members can be called from any thread.
/// </summary>
public sealed class WebCache(string folder)
{
    /// <summary>The maximum size of the cache in bytes. The least recently used replies are deleted first.</summary>
    public long MaxBytes { get; set; } = 2L << 30;

    public bool Has(string url, string version = "") => File.Exists(PathOf(url, version));

    public void Remove(string url, string version = "") => RunLogged(() => File.Delete(PathOf(url, version)));

    public void Clear() => RunLogged(() =>
    {
        if (Directory.Exists(folder))
            Directory.Delete(folder, recursive: true);
    });

    internal WebCacheEntry? Read(string url, string version)
    {
        var path = PathOf(url, version);
        WebCacheEntry? entry = null;
        RunLogged(() =>
        {
            if (!File.Exists(path))
                return;
            var stored = File.ReadAllBytes(path);
            var lineEnd = Array.IndexOf(stored, (byte)'\n');
            var header = lineEnd < 0 ? null : JsonSerializer.Deserialize<WebCacheEntry>(stored.AsSpan(0, lineEnd));
            var body = stored[(lineEnd + 1)..];
            if (header == null || header.Hash != HashOf(body))
            {
                Log.Warning($"the cached copy of {url} is damaged and is fetched again");
                File.Delete(path);
                return;
            }
            File.SetLastWriteTimeUtc(path, DateTime.UtcNow);
            entry = header with { Body = body };
        });
        return entry;
    }

    internal void Write(string url, string version, WebCacheEntry entry) => RunLogged(() =>
    {
        var header = JsonSerializer.SerializeToUtf8Bytes(entry with { Hash = HashOf(entry.Body) });
        AtomicFile.Write(PathOf(url, version), [.. header, (byte)'\n', .. entry.Body]);
        Prune();
    });

    private static string HashOf(ReadOnlySpan<byte> bytes) => Convert.ToHexStringLower(SHA256.HashData(bytes));

    private string PathOf(string url, string version) =>
        Path.Combine(folder, HashOf(Encoding.UTF8.GetBytes(WithoutLocalAddress(url) + "\n" + version)));

    /// <summary>
    /// Returns the URL. For an address on this machine, leaves out the scheme, host and port, because the port of a
    /// local server changes with each start.
    /// </summary>
    private static string WithoutLocalAddress(string url) =>
        Uri.TryCreate(url, UriKind.Absolute, out var address) && address.IsLoopback ? address.PathAndQuery : url;

    private void Prune()
    {
        var files = new DirectoryInfo(folder).GetFiles();
        var total = files.Sum(f => f.Length);
        foreach (var file in files.OrderBy(f => f.LastWriteTimeUtc))
        {
            if (total <= MaxBytes)
                return;
            total -= file.Length;
            file.Delete();
        }
    }

    /// <summary>
    /// Runs an operation on the cache. Errors are only logged, because requests work without the cache too.
    /// </summary>
    private static void RunLogged(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Warning($"the web cache failed: {e.Message}");
        }
    }
}
