using System.Collections.Concurrent;
using Movra.Engine.Templates;

namespace Movra.Engine.Assets;

/// <summary>
/// Finds assets by resource path (without extension, in any letter case) and kind. A missing asset is null, a broken
/// one gives one log line and a visible stand-in. Safe on any thread.
/// </summary>
public sealed partial class AssetStore
{
    private readonly ConcurrentDictionary<Type, ConcurrentDictionary<string, CachedAsset>> _cache = new();
    private readonly Lock _lock = new();
    private IAssetSource[] _sources = [new FolderSource(GameHost.Current.Options.ContentFolder)];
    private int _version;

    public AssetStore() => Templates = new TemplateLibrary(this);

    public static AssetStore Current => GameHost.Current.Service<AssetStore>();

    public TemplateLibrary Templates { get; }

    /// <summary>What was asked for and not found.</summary>
    public MissingAssetLog MissingAssets { get; } = new();

    /// <summary>All assets that are in memory.</summary>
    public IEnumerable<Asset> Loaded =>
        _cache.Values.SelectMany(places => places.Values).Select(place => place.Seen).OfType<Asset>();

    /// <summary>Adds a place where assets are looked for, before all others.</summary>
    public void Mount(IAssetSource source) => Change(sources => [source, .. sources]);

    /// <summary>Takes a source away; what came from it stays valid.</summary>
    public void Unmount(IAssetSource source) => Change(sources => [.. sources.Where(s => s != source)]);

    /// <summary>The asset at a path, from the cache, the loaded bundles or the built-in content.</summary>
    public T? Load<T>(string path) where T : Asset => (T?)Load(typeof(T), path);

    /// <summary>As <see cref="Load{T}"/>.</summary>
    public Asset? Load(Type type, string path)
    {
        var place = PlaceOf(type, path);
        if (place.Value is { } known)
            return known;
        var version = Volatile.Read(ref _version);
        if (place.MissingSince != version)
        {
            // Templates may name each other in a circle, so no thread waits for another that reads one.
            if (type == typeof(Template))
                return ReadTemplate(path, place, version);
            lock (place)
            {
                if (place.Value is { } readMeanwhile)
                    return readMeanwhile;
                if (ReadFile(type, path) is { } asset)
                    return place.Value = asset;
                place.MissingSince = version;
            }
        }
        MissingAssets.Add(type.Name, path);
        return null;
    }

    /// <summary>Whether there is an asset, for content that may well be missing. It counts as no miss.</summary>
    public bool Has<T>(string path) where T : Asset =>
        PlaceOf(typeof(T), path).Value is not null
        || AssetKind.ExtensionsOf(typeof(T)).Any(extension => Read(path + extension) is not null);

    /// <summary>Lets go of all assets that nothing else holds: they end with the next garbage collection.</summary>
    public void UnloadUnused()
    {
        foreach (var places in _cache.Values)
        {
            foreach (var (path, place) in places)
                if (!place.LetGo())
                    places.TryRemove(path, out _);
        }
    }

    /// <summary>The bytes of a file by its path with extension, or null.</summary>
    public byte[]? Read(string file)
    {
        foreach (var source in _sources)
            if (source.Read(file) is { } bytes)
                return bytes;
        return null;
    }

    public string? ReadText(string file) => Read(file) is { } bytes ? new TextAsset(bytes).Text : null;

    internal Template? FindCached(string template) => (Template?)PlaceOf(typeof(Template), template).Value;

    private CachedAsset PlaceOf(Type type, string path) =>
        _cache.GetOrAdd(type, static _ => new(StringComparer.OrdinalIgnoreCase)).GetOrAdd(path,
            static _ => new CachedAsset());

    private Template? ReadTemplate(string path, CachedAsset place, int version)
    {
        var reading = new TemplateLoader(this);
        if (reading.Read(path) is not { } read)
        {
            place.MissingSince = version;
            MissingAssets.Add(nameof(Template), path);
            return null;
        }
        foreach (var (other, template) in reading.Loaded)
        {
            var target = PlaceOf(typeof(Template), other);
            lock (target)
                target.Value ??= template;
        }
        // The place may have been given up as empty meanwhile.
        lock (place)
            return (Template)(place.Value ??= read);
    }

    private Asset? ReadFile(Type type, string path)
    {
        if (AssetKind.Find(type) is not { } kind)
            throw new NotSupportedException($"assets of class {type.Name} can't be read");
        // A later source wins, whatever kind of file it has.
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

    private void Change(Func<IAssetSource[], IAssetSource[]> change)
    {
        lock (_lock)
        {
            _sources = change(_sources);
            _sprites = null;
            _version++;
        }
    }
}
