using System.Collections.Concurrent;
using System.IO.Compression;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The tables with the game's rules: those that clients download, and those that only the server has. Each table is
/// read when it is first needed.
/// </summary>
internal sealed class GameTables(string? folder, ILogger log)
{
    private readonly ConcurrentDictionary<string, JsonObject> _tables = new();
    private readonly Lazy<string?> _bundlePath = new(() => folder == null ? null : FindBundle(folder));

    /// <summary>
    /// The content of the bundle. It stays in memory, because a newer version of the game may be installed while this
    /// one is running.
    /// </summary>
    private byte[]? _bundleContent;

    /// <summary>
    /// The file name of the bundle, which changes with the content of the tables that clients download.
    /// </summary>
    public string Version => Path.GetFileName(_bundlePath.Value) ?? "";

    /// <summary>Returns a table's rows by key; empty if the table is missing or can't be read.</summary>
    public JsonObject this[string name] => _tables.GetOrAdd(name, Read);

    /// <exception cref="InvalidDataException">The bundle with the tables is missing or damaged, or a JSON file in the
    /// download folder is damaged.</exception>
    public void CheckBundle()
    {
        var file = folder ?? "";
        try
        {
            foreach (var jsonFile in Directory.Exists(folder)
                ? Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories)
                : [])
            {
                file = jsonFile;
                _ = JsonNode.Parse(File.ReadAllText(jsonFile))!.AsObject();
            }
            file = _bundlePath.Value;
            if (file != null)
                new ZipArchive(new MemoryStream(_bundleContent = File.ReadAllBytes(file))).Dispose();
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or JsonException
            or InvalidOperationException or NullReferenceException)
        {
            throw new InvalidDataException($"{file} is missing or damaged. Reinstall the game; saved players are kept");
        }
    }

    /// <summary>Reads the terrain of a map: "world_1" for kingdoms, "ancient" for the ancient realm.</summary>
    public Terrain ReadTerrain(string name) =>
        Terrain.Read(Path.Combine(folder ?? "", "..", "server", "maps", name + ".bytes"));

    private JsonObject Read(string name)
    {
        try
        {
            // Looks for a server table first. Server tables are outside the download folder, so clients can't request
            // them.
            if (folder != null && Path.Combine(folder, "..", "server", name + ".json") is var serverFile
                && File.Exists(serverFile))
                return JsonNode.Parse(File.ReadAllText(serverFile))!.AsObject();
            if (_bundlePath.Value is { } file)
            {
                using var bundle = new ZipArchive(new MemoryStream(_bundleContent ??= File.ReadAllBytes(file)));
                if (bundle.Entries.FirstOrDefault(entry =>
                    Path.GetFileNameWithoutExtension(entry.Name) == name) is { } entry)
                {
                    using var stream = entry.Open();
                    return JsonNode.Parse(stream)!.AsObject();
                }
            }
            log.LogWarning("There is no table {Table}", name);
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or JsonException
            or InvalidOperationException)
        {
            log.LogError("Table {Table} can't be read: {Fault}", name, exception.Message);
        }
        return [];
    }

    /// <summary>Returns the path of the bundle "script", which the manifests name; null if none does.</summary>
    private static string? FindBundle(string folder)
    {
        if (!Directory.Exists(folder))
            return null;
        foreach (var manifest in Directory.EnumerateFiles(folder, "*_*.json", SearchOption.AllDirectories).Order())
        {
            if (JsonNode.Parse(File.ReadAllText(manifest)).Text("bundles.script.file") is { Length: > 0 } file)
                return Path.Combine(Path.GetDirectoryName(Path.GetDirectoryName(manifest))!, "bundles", file);
        }
        return null;
    }
}
