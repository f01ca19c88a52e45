using System.Collections.Concurrent;
using System.Text;
using Movra.Engine.Templates;

namespace Movra.Engine.Assets;

/// <summary>
/// Finds assets by resource path (without extension) and kind. A missing asset is null, a broken one gives one log line and
/// a visible stand-in.
/// </summary>
public sealed partial class AssetStore
{
    private readonly Lock _lock = new();
    private readonly ConcurrentDictionary<(Type, string), Lazy<Asset?>> _cache = new();

    private IAssetSource[] _sources = [new FolderSource(GameHost.Current.Options.ContentFolder)];

    public AssetStore() => Templates = new TemplateLibrary(this);

    public static AssetStore Current => GameHost.Current.Service<AssetStore>();

    public TemplateLibrary Templates { get; }

    /// <summary>Adds a place where assets are looked for, before all others.</summary>
    public void Mount(IAssetSource source)
    {
        lock (_lock)
            _sources = [source, .. _sources];
    }

    /// <summary>Takes a source away; what came from it stays valid.</summary>
    public void Unmount(IAssetSource source)
    {
        lock (_lock)
            _sources = [.. _sources.Where(s => s != source)];
    }

    /// <summary>The asset at a path, from the cache, the loaded bundles or the built-in content. Safe on any thread.</summary>
    public T? Load<T>(string path) where T : Asset => (T?)Load(typeof(T), path);

    /// <summary>As <see cref="Load{T}"/>.</summary>
    public Asset? Load(Type kind, string path) =>
        _cache.GetOrAdd((kind, path), static (key, store) => new Lazy<Asset?>(() => store.Read(key.Item1, key.Item2)), this).Value;

    /// <summary>True when there is a file for such an asset.</summary>
    public bool Exists<T>(string path) where T : Asset => Read(path + ".xml") != null;

    /// <summary>The bytes of a file by its path with extension, or null.</summary>
    public byte[]? Read(string file)
    {
        foreach (var source in _sources)
            if (source.Read(file) is { } bytes)
                return bytes;
        return null;
    }

    public string? ReadText(string file) => Read(file) is { } bytes ? new TextAsset(bytes).Text : null;

    private Asset? Read(Type kind, string path)
    {
        if (kind != typeof(Template))
            return null;
        var issues = new List<TemplateIssue>();
        var template = Templates.Read(path, issues);
        TemplateIssue.Log(issues);
        return template;
    }
}
