namespace Movra.Engine.Assets;

/// <summary>
/// A downloaded archive of assets. While it is loaded, the <see cref="AssetStore"/> finds its assets too. Assets loaded
/// from it stay valid after <see cref="Unload"/>.
/// </summary>
public sealed class AssetBundle
{
    private readonly AssetStore _store = AssetStore.Current;
    private readonly ZipSource _files;
    private readonly ILookup<string, string> _paths;

    /// <summary>Opens a zip archive. Throws an <see cref="InvalidDataException"/> if the bytes aren't one.</summary>
    public AssetBundle(byte[] zip)
    {
        _files = new ZipSource(zip);
        _paths = _files.Paths.ToLookup(p => Path.GetFileName(p), StringComparer.OrdinalIgnoreCase);
        _store.Mount(_files);
    }

    /// <summary>Loads an asset by its file name without folder and extension. Returns null if there is none.</summary>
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
