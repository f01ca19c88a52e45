namespace Movra.Engine.Assets;

/// <summary>
/// A downloaded archive of assets. Until <see cref="Unload"/> is called, the <see cref="AssetStore"/> also finds the
/// bundle's assets. Assets that were loaded from the bundle stay valid afterwards.
/// </summary>
public sealed class AssetBundle
{
    private readonly AssetStore _store = AssetStore.Current;
    private readonly ZipSource _files;
    private readonly ILookup<string, string> _paths;

    /// <summary>
    /// Opens a zip archive. Throws an <see cref="InvalidDataException"/> if the bytes are something else.
    /// </summary>
    public AssetBundle(byte[] zip)
    {
        _files = new ZipSource(zip);
        _paths = _files.Paths.ToLookup(p => Path.GetFileName(p), StringComparer.OrdinalIgnoreCase);
        _store.Mount(_files);
    }

    /// <summary>
    /// Loads an asset by its file name without folder and extension. Returns null if the bundle has no such asset.
    /// </summary>
    public T? Load<T>(string name) where T : Asset
    {
        foreach (var extension in AssetKind.ExtensionsOf(typeof(T)))
            if (_paths[name + extension].FirstOrDefault() is { } path)
                return _store.Load<T>(path[..^extension.Length]);
        return null;
    }

    public void Unload()
    {
        _store.Unmount(_files);
        _files.Dispose();
    }
}
