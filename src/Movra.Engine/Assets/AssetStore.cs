using System.Collections.Concurrent;
using Movra.Engine.Templates;

namespace Movra.Engine.Assets;

/// <summary>
/// Loads and caches assets by class and resource path (without extension, in any letter case). Returns null for a
/// missing asset. A broken asset is logged and, where possible, replaced by a visible placeholder. Thread-safe.
/// </summary>
public sealed partial class AssetStore
{
    private readonly ConcurrentDictionary<Type, ConcurrentDictionary<string, CachedAsset>> _cache = new();
    private readonly Lock _lock = new();
    private IAssetSource[] _sources = [new FolderSource(GameHost.Current.Options.ContentFolder)];
    private int _sourcesVersion;

    public AssetStore() => Templates = new TemplateLibrary(this);

    public static AssetStore Current => GameHost.Current.GetService<AssetStore>();

    public TemplateLibrary Templates { get; }

    /// <summary>The assets that were requested but not found.</summary>
    public MissingAssetLog MissingAssets { get; } = new();

    /// <summary>All assets that are in memory.</summary>
    public IEnumerable<Asset> LoadedAssets =>
        _cache.Values.SelectMany(entries => entries.Values).Select(entry => entry.ValueInMemory).OfType<Asset>();

    /// <summary>Adds a source of assets that takes precedence over all others.</summary>
    public void Mount(IAssetSource source) => ChangeSources(sources => [source, .. sources]);

    /// <summary>Removes a source. Assets loaded from it stay valid.</summary>
    public void Unmount(IAssetSource source) => ChangeSources(sources => [.. sources.Where(s => s != source)]);

    /// <summary>
    /// Returns an asset from the cache, the mounted bundles or the built-in content, or null if it is missing.
    /// </summary>
    public T? Load<T>(string path) where T : Asset => (T?)Load(typeof(T), path);

    /// <summary>Same as <see cref="Load{T}"/>, for a class that is only known at run time.</summary>
    public Asset? Load(Type type, string path)
    {
        var entry = GetEntry(type, path);
        if (entry.Value is { } cached)
            return cached;
        var version = Volatile.Read(ref _sourcesVersion);
        if (entry.MissingSince != version)
        {
            // Reads templates without a lock: they can refer to each other in a circle, so two threads could deadlock.
            if (type == typeof(Template))
                return ReadTemplate(path, entry, version);
            lock (entry)
            {
                if (entry.Value is { } existing)
                    return existing;
                if (ReadFile(type, path) is { } asset)
                    return entry.Value = asset;
                entry.MissingSince = version;
            }
        }
        MissingAssets.Add(type.Name, path);
        return null;
    }

    /// <summary>
    /// Whether an optional asset exists. Unlike <see cref="Load{T}"/>, this doesn't add a missing asset to <see
    /// cref="MissingAssets"/>.
    /// </summary>
    public bool Has<T>(string path) where T : Asset =>
        GetEntry(typeof(T), path).Value is not null
        || AssetKind.ExtensionsOf(typeof(T)).Any(extension => Read(path + extension) is not null);

    /// <summary>
    /// Stops keeping assets in memory. The next garbage collection frees those that nothing else uses.
    /// </summary>
    public void UnloadUnused()
    {
        foreach (var entries in _cache.Values)
        {
            foreach (var (path, entry) in entries)
                if (!entry.ReleaseReference())
                    entries.TryRemove(path, out _);
        }
    }

    /// <summary>Reads a file by its path with extension. Returns null if there is none.</summary>
    public byte[]? Read(string file)
    {
        foreach (var source in _sources)
            if (source.Read(file) is { } bytes)
                return bytes;
        return null;
    }

    public string? ReadText(string file) => Read(file) is { } bytes ? new TextAsset(bytes).Text : null;

    internal Template? FindCachedTemplate(string template) => (Template?)GetEntry(typeof(Template), template).Value;

    private CachedAsset GetEntry(Type type, string path) =>
        _cache.GetOrAdd(type, static _ => new(StringComparer.OrdinalIgnoreCase)).GetOrAdd(path,
            static _ => new CachedAsset());

    private Template? ReadTemplate(string path, CachedAsset entry, int version)
    {
        var loader = new TemplateLoader(this);
        if (loader.Read(path) is not { } result)
        {
            entry.MissingSince = version;
            MissingAssets.Add(nameof(Template), path);
            return null;
        }
        foreach (var (otherPath, template) in loader.LoadedTemplates)
        {
            var target = GetEntry(typeof(Template), otherPath);
            lock (target)
                target.Value ??= template;
        }
        // Sets this entry as well, because UnloadUnused may have removed it from the cache meanwhile.
        lock (entry)
            return (Template)(entry.Value ??= result);
    }

    private Asset? ReadFile(Type type, string path)
    {
        if (AssetKind.Find(type) is not { } kind)
            throw new NotSupportedException($"assets of class {type.Name} can't be read");
        // Tries all extensions in one source before the next, so that the source mounted last always takes precedence.
        foreach (var source in _sources)
            foreach (var extension in kind.Extensions)
                if (source.Read(path + extension) is { } bytes)
                    return Read(kind, new AssetFile(this, path, extension, bytes));
        return null;
    }

    private static Asset? Read(AssetKind kind, AssetFile file)
    {
        Asset? asset;
        try
        {
            asset = kind.Read(file);
        }
        catch (Exception e)
        {
            Log.Error($"{file} is broken: {e.Message}");
            asset = kind.Placeholder();
        }
        if (asset is not null)
            asset.Name = file.Path;
        return asset;
    }

    private void ChangeSources(Func<IAssetSource[], IAssetSource[]> change)
    {
        lock (_lock)
        {
            _sources = change(_sources);
            _atlasBySprite = null;
            _sourcesVersion++;
        }
    }
}
