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
    private readonly Lazy<string?> _bundle = new(() => folder == null ? null : FindBundle(folder));

    /// <summary>
    /// The content of the bundle. It stays in memory, because a newer version of the game may be installed while this
    /// one is running.
    /// </summary>
    private byte[]? _bundleContent;

    /// <summary>
    /// The name of the bundle's file, which changes whenever the tables that clients download change.
    /// </summary>
    public string Version => Path.GetFileName(_bundle.Value) ?? "";

    /// <summary>Returns a table's rows by key; empty if there is no such table.</summary>
    public JsonObject this[string name] => _tables.GetOrAdd(name, Read);

    /// <exception cref="InvalidDataException">The bundle that contains most tables, or a manifest that leads clients to
    /// it, is missing or damaged.</exception>
    public void CheckBundle()
    {
        var file = folder ?? "";
        try
        {
            foreach (var list in Directory.Exists(folder)
                ? Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories)
                : [])
            {
                file = list;
                _ = JsonNode.Parse(File.ReadAllText(list))!.AsObject();
            }
            file = _bundle.Value;
            if (file != null)
                new ZipArchive(new MemoryStream(_bundleContent = File.ReadAllBytes(file))).Dispose();
        }
        catch (Exception fault) when (fault is IOException or InvalidDataException or JsonException or InvalidOperationException
            or NullReferenceException)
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
            // The server's own tables are stored beside the downloads, where no request can read them.
            if (folder != null && Path.Combine(folder, "..", "server", name + ".json") is var own && File.Exists(own))
                return JsonNode.Parse(File.ReadAllText(own))!.AsObject();
            if (_bundle.Value is { } file)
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
        catch (Exception fault) when (fault is IOException or InvalidDataException or JsonException or InvalidOperationException)
        {
            log.LogError("Table {Table} can't be read: {Fault}", name, fault.Message);
        }
        return [];
    }

    /// <summary>
    /// Returns the path of the bundle "script", whose file name is in the manifests; null if no manifest has it.
    /// </summary>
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
